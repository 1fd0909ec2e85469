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
  /** The running version is the newest. */
  'GET appSetUp/upgrade': openToAll(({ query }) => {
    const isOld = query.version === '0.0.1'; // The developers' test page asks as that, to see an upgrade.
    return {
      id: 1,
      isDel: '否',
      mandatoryUpgrade: '否',
      updateContent: '',
      upgradePackage: isOld ? '/media/update.apk' : '',
      uploadDate: localDay(Date.now()),
      version: isOld ? '2.1.0' : query.version,
      showTip: isOld ? '是' : '否',
    };
  }),
};
