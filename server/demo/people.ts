const avatar = (number: number) => `/media/avatars/user_${String(number).padStart(2, '0')}.svg`;

/** Who else trains. The numbers are what they do in a day, in the mean. */
export const people = [
  { userName: '橙子汽水', kcal: 342, minutes: 38, score: 91, count: 1240 },
  { userName: '跑步的云', kcal: 318, minutes: 44, score: 86, count: 1115 },
  { userName: '阿哲', kcal: 296, minutes: 31, score: 84, count: 980 },
  { userName: '小满', kcal: 251, minutes: 35, score: 93, count: 905 },
  { userName: '山野间', kcal: 224, minutes: 26, score: 79, count: 760 },
  { userName: '一只柚子', kcal: 187, minutes: 29, score: 88, count: 640 },
  { userName: '老顾爱运动', kcal: 152, minutes: 33, score: 76, count: 480 },
  { userName: 'Momo', kcal: 118, minutes: 17, score: 90, count: 350 },
  { userName: '晚风', kcal: 86, minutes: 12, score: 81, count: 210 },
  { userName: '芝麻糊', kcal: 51, minutes: 9, score: 73, count: 120 },
].map((person, index) => ({ ...person, userId: index + 1, avatar: avatar(index + 1) }));

/** How a person begins who signs in for the first time, as if they had been here for long */
export const profile = {
  avatar: avatar(11),
  sex: '女',
  age: '29',
  height: '166',
  goalBodyWeight: '54',
  goalStepCount: '8000',
  signature: '每天进步一点点',
  sportPref: 'cardio,yoga',
  sportTime: 'evening',
  sportMinutes: '30',
};

/** From another version of the app, so that not all of it can be shown */
export const oddProfile = {
  userName: '阿哲',
  age: '17',
  height: '181',
  goalStepCount: '8500',
  sportPref: 'boxing,yoga',
  sportTime: 'dawn',
  sportMinutes: '20',
};

/** kg, newest first, a week apart */
export const bodyWeights = [57.4, 57.9, 58.1, 58.8, 59.2, 59.6, 60.3, 61];

export const devices = [
  {
    id: 71,
    deviceName: '客厅的跳绳',
    deviceCategory: '焰跃跳绳',
    bluetoothAddress: 'C8:47:8C:10:22:31',
    moduleVersion: '3.0',
    productType: 'UMCA',
  },
  {
    id: 72,
    deviceName: '智能健身车',
    deviceCategory: '智能健身车',
    bluetoothAddress: 'C8:47:8C:55:0A:7E',
    moduleVersion: '1.4',
    productType: 'BEL',
  },
];

/** What a person has told the maker, newest first: of each type, of none, and of one that the app doesn't know */
export const feedback = [
  [1, '深蹲时膝盖的提示很有用，希望也能提醒我什么时候吸气、什么时候呼气。'],
  [2, '跳绳连上以后过了大约五分钟就断开，要重新打开手机蓝牙才能再连上。换了电池也一样，手机放在一米以内。'],
  [3, '训练时的视频会上传吗？'],
  [4, 'Is there a course for people who sit all day? My shoulders would be grateful.'],
  [null, '以前版本的反馈没有类型。'],
  [9, '这条反馈的类型是新版本才有的。'],
].map(([feedbackType, feedbackContent], index) => ({ feedbackType, feedbackContent, daysAgo: 3 + 12 * index }));
