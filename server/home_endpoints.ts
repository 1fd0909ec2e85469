import { localDay } from '../src/platform/local_time.ts';
import { adverts, freeCourses } from './demo/home.ts';
import { openToAll, type Endpoints } from './endpoints.ts';

export const homeEndpoints: Endpoints = {
  'GET appHome/index': () => ({ advertList: adverts }),
  'GET appFind/index2': () => ({
    ...freeCourses,
    shareList: adverts,
    newShareList: adverts,
    popularShareList: adverts,
    knowledgeList: adverts,
  }),
  /** The running version is the newest, but for two: an app built as one of them is offered a newer one, or has to take it. */
  'GET appSetUp/upgrade': openToAll(({ query }) => {
    const isOld = query.version === '0.0.1' || query.version === '0.0.2';
    return {
      id: 1,
      isDel: '否',
      mandatoryUpgrade: query.version === '0.0.2' ? '是' : '否',
      updateContent: isOld ? '1. 计步更准确\n2. 首页打开更快' : '',
      upgradePackage: isOld ? '/media/update.apk' : '',
      uploadDate: localDay(Date.now()),
      version: isOld ? '2.1.0' : query.version,
      showTip: isOld ? '是' : '否',
    };
  }),
};
