import { addDays, localDateTime, localDay } from '../src/platform/local_time.ts';
import { adverts, freeCourses } from './demo/home.ts';
import { people } from './demo/people.ts';
import { convertibleBike, moveCourses, moves, music, teachingVideos } from './demo/videos.ts';
import { Refusal, type Endpoints } from './endpoints.ts';
import type { Member } from './members.ts';
import { exerciseRow, workoutsBetween, type Workout } from './workouts.ts';

function changeDevice(member: Member, { id, ...change }: { id: number }) {
  const device = member.devices.find((one) => one.id === id);
  if (!device) throw new Refusal('设备不存在');
  Object.assign(device, change);
  return null;
}

/** A board counts the last days, so that it isn't empty whenever a week or month begins. */
const daysOnBoard: Record<string, number> = { day: 1, week: 7, month: 30 };

function rank(member: Member, deviceType: string, rankType: string) {
  const days = daysOnBoard[rankType] ?? 1;
  const now = Date.now();
  const todayDate = localDay(now);
  const exercise = { deviceType, todayDate, exerciseTime: 0, burnCalories: 0 };
  const others = people.map(({ userId, userName, avatar, count }) => ({
    userId,
    userName,
    avatar,
    exerciseData: { ...exercise, exerciseNumber: count * days, id: userId, userId },
  }));
  const own = workoutsBetween(member, deviceType, localDay(addDays(now, 1 - days)), todayDate);
  const me = { ...member.user, exerciseData: exerciseRow(member, 0, own) };
  const topDatas = [...others, ...(own.length > 0 ? [me] : [])].toSorted(
    (a, b) => b.exerciseData.exerciseNumber - a.exerciseData.exerciseNumber,
  );
  return { myRank: topDatas.indexOf(me as never), topDatas, updateTime: Math.floor(now / 1000) };
}

export const appEndpoints: Endpoints = {
  'GET appHome/index': () => ({ advertList: adverts }),
  'GET appFind/index2': () => ({
    ...freeCourses,
    shareList: adverts,
    newShareList: adverts,
    popularShareList: adverts,
    knowledgeList: adverts,
  }),
  /** The running version is the newest. */
  'GET appSetUp/upgrade': ({ query }) => {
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
  },
  'POST appTrack/addList': () => null,

  'GET appDevice/queryBindDevice': ({ member }) =>
    member.devices.map((device) => ({ isBind: '是', isDel: '否', ...device })),
  /** There is one device of each kind. */
  'POST appDevice/bind': ({ member, body }) => {
    const others = member.devices.filter(({ deviceCategory }) => deviceCategory !== body.deviceCategory);
    member.devices = [...others, { ...body, id: Date.now() % 1_000_000 }];
    return null;
  },
  'POST appDevice/unbindDevice': ({ member, body }) => {
    member.devices = member.devices.filter(({ id }) => id !== body.id);
    return null;
  },
  'POST appDevice/updateDeviceName': ({ member, body }) => changeDevice(member, body),
  'POST appDevice/updateDeviceVersion': ({ member, body }) => changeDevice(member, body),
  'POST appDevice/updateDeviceProductType': ({ member, body }) => changeDevice(member, body),
  'GET appDevice/queryBindNomalDevice': ({ member }) =>
    [...member.plainDevices].map((deviceCategory) => ({ deviceCategory, isBind: '是' })),
  'GET appDevice/bindNomal': ({ member, query }) => void member.plainDevices.add(query.deviceCategory!),
  'GET appDevice/unbindNomal': ({ member, query }) => void member.plainDevices.delete(query.deviceCategory!),
  'GET appOTA/query': ({ query }) => ({
    id: 1,
    version_code: '3.2',
    upgrade_zh: '优化连接稳定性，计数更准确。',
    upgrade_en: 'Steadier connection, better counting.',
    package_name: `${query.product_type}_3.2.bin`,
    upgrade_link: '/media/firmware.bin',
  }),

  'GET appHistory/queryPushUps': ({ member, query }) =>
    workoutsBetween(member, query.deviceType!, query.startDate!, query.endDate!),
  'POST appHistory/addPushUps': ({ member, body }) => {
    const workout: Workout = { ...body, todayDate: localDay(Number(body.todayDate) || Date.now()) };
    member.workouts.push(workout);
    return exerciseRow(member, member.workouts.length, [workout]);
  },
  'GET appHistory/rank': ({ member, query }) => rank(member, query.deviceType!, query.rankType!),

  'POST appVideo/queryVideo': ({ body }) => (body.applicationScenes === '健身音乐' ? music : teachingVideos),
  'GET appVideo/queryCategoryCourse': ({ query: { deviceCategory, type } }) =>
    moveCourses
      .filter((course) => course.type === type)
      .map((course) => ({ ...course, deviceCategory, anims: deviceCategory === convertibleBike ? '4,5,6' : '1,2,3' })),
  'GET appVideo/queryAnimCourse': ({ query: { ids, deviceCategory } }) =>
    ids
      ? ids.split(',').flatMap((id) => moves.find((move) => move.id === Number(id)) ?? [])
      : moves.filter((move) => (deviceCategory === convertibleBike) === (move.mode !== null)),

  'GET appFeedback/queryFeedback': ({ member }) => member.feedback,
  'POST appFeedback/addFeedback': ({ member, body }) => {
    const id = member.feedback.length + 1;
    member.feedback.unshift({
      ...body,
      id,
      feedbackId: id,
      feedbackDate: localDateTime(Date.now()),
      feedbackStatus: '已提交',
    });
    return null;
  },
};
