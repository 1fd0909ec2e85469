const explain = JSON.stringify([
  { title: '动作要领', content: '身体站直，核心收紧，跟着视频的节奏完成动作。' },
  { title: '呼吸', content: '发力时呼气，还原时吸气。' },
  { title: '注意事项', content: '动作幅度以舒适为准，出现疼痛请停止。' },
]);

/** Short clips that loop */
const clips = {
  side_raise: { title: '侧平举', lengthInMilliseconds: 8000, mets: 3.5 },
  squat: { title: '深蹲', lengthInMilliseconds: 6000, mets: 5 },
  jumping_jack: { title: '开合跳', lengthInMilliseconds: 4000, mets: 8 },
};
type Clip = keyof typeof clips;

interface Trains {
  level: number;
  /** Places in `muscleImpact` where a 1 marks a muscle: shoulders, chest, biceps … down to lats */
  muscles: number[];
  /** The form that the convertible bike has for it */
  mode?: string;
}

let moveId = 0;
const move = (title: string, clip: Clip, { level, muscles, mode }: Trains) => ({
  id: ++moveId,
  ...clips[clip],
  title,
  imageUrl: `/media/covers/${clip}.webp`,
  videoLink: `/media/${clip}.mp4`,
  level,
  loopTimes: 3,
  repeatTimes: 2,
  muscleImpact: Array.from({ length: 14 }, (_, place) => Number(muscles.includes(place))).join(''),
  explain,
  breakTime: 10,
  deviceCategory: mode && convertibleBike,
  mode,
});

/** The convertible bike is rebuilt between its moves. */
export const convertibleBike = '变形健身车';

export const moves = [
  move('侧平举', 'side_raise', { level: 1, muscles: [0, 12] }),
  move('深蹲', 'squat', { level: 2, muscles: [8, 9, 10] }),
  move('开合跳', 'jumping_jack', { level: 3, muscles: [0, 9, 11] }),
  move('慢速侧平举', 'side_raise', { level: 2, muscles: [0, 3, 12, 13] }),
  move('停顿深蹲', 'squat', { level: 4, muscles: [6, 7, 8, 9, 10] }),
  move('快速开合跳', 'jumping_jack', { level: 5, muscles: [0, 1, 6, 8, 9, 11] }),
  move('坐姿侧平举', 'side_raise', { level: 1, muscles: [0, 4], mode: 'Mode_A' }),
  move('扶车深蹲', 'squat', { level: 2, muscles: [8, 9], mode: 'Mode_B1' }),
  move('哑铃侧平举', 'side_raise', { level: 3, muscles: [0, 2, 3, 12], mode: 'Mode_B2' }),
  move('登山开合跳', 'jumping_jack', { level: 4, muscles: [6, 9, 10, 11], mode: 'Mode_C' }),
  move('核心深蹲', 'squat', { level: 5, muscles: [5, 6, 7, 8, 13], mode: 'Mode_D' }),
  move('收把开合跳', 'jumping_jack', { level: 2, muscles: [1, 11], mode: 'Mode_close' }),
  move('开把侧平举', 'side_raise', { level: 3, muscles: [0, 5], mode: 'Mode_open' }),
  // All that a move may lack
  { id: ++moveId, title: '自由活动', imageUrl: '', videoLink: '/media/jumping_jack.mp4' },
];

/**
 * `type` 动作分类 has moves to try one by one, 分类视频 a course that plays them in a row. The bike has its own moves for
 * each.
 */
export const moveCourses = [
  {
    type: '分类视频',
    title: '十分钟燃脂',
    cover: 'hiit',
    level: 3,
    rounds: 2,
    loops: '2,2,3',
    anims: ['1,2,3', '7,9,10'],
  },
  { type: '分类视频', title: '热身唤醒', cover: 'basics', level: 1, rounds: 1, loops: '2,2', anims: ['1,3', '7,8'] },
  {
    ...{ type: '分类视频', title: '全身极限挑战', cover: 'strength', level: 5, rounds: 3, loops: '3,3,3,3,3,2,2' },
    anims: ['1,2,3,4,5,6', '7,8,9,10,11,12,13'],
  },
  {
    type: '动作分类',
    title: '全身动作',
    cover: 'bodyweight',
    level: 2,
    rounds: 1,
    loops: '3,3,3',
    anims: ['1,2,3', '7,8,9'],
  },
  { type: '动作分类', title: '核心与臀腿', cover: 'core', level: 4, rounds: 1, loops: '2,4', anims: ['5,6', '10,11'] },
].map(({ cover, ...course }, index) => ({
  id: index + 1,
  ...course,
  imageUrl: `/media/covers/${cover}.webp`,
  explain,
  breakTime: 15,
}));

/** All that a course may lack */
export const bareCourse = {
  id: 9,
  type: '分类视频',
  title: '自由组合',
  imageUrl: '',
  anims: ['2,14', '14,7'],
  explain: '{',
};

const teaching = (names: (clip: string) => string) =>
  Object.entries(clips).map(([clip, { title }], index) => ({
    id: index + 1,
    isDel: '否',
    videoLink: `/media/${clip}.mp4`,
    videoPreview: `/media/covers/${clip}.webp`,
    deviceCategoryName: '',
    materialName: names(title),
    applicationScenes: '教学视频',
  }));

export const teachingVideos = teaching((name) => `${name}教学`);

/** From one to three, each beginning with another move */
export function videosOfCourse(course: { id: number; title: string }) {
  const videos = teaching((name) => `${course.title}：${name}`);
  const first = course.id % videos.length;
  return [...videos.slice(first), ...videos.slice(0, first)].slice(0, 1 + (course.id % videos.length));
}

/** There is one piece of music, the app's own. */
export const music = ['晨光节拍', '城市夜跑', '最后一组'].map((materialName, index) => ({
  id: 100 + index,
  isDel: '否',
  videoLink: `/assets/audio/other/training_training_systemmusic.mp3?track=${index + 1}`,
  videoPreview: `/media/covers/${['kickboxing', 'boxing', 'hiit'][index]}.webp`,
  deviceCategoryName: '',
  materialName,
  applicationScenes: '健身音乐',
}));
