const explain = JSON.stringify([
  { title: '动作要领', content: '身体站直，核心收紧，跟着视频的节奏完成动作。' },
  { title: '呼吸', content: '发力时呼气，还原时吸气。' },
  { title: '注意事项', content: '动作幅度以舒适为准，出现疼痛请停止。' },
]);

/** Short clips that loop. A 1 in `muscleImpact` marks a muscle. */
const clips = [
  { title: '侧平举', clip: 'side_raise', lengthInMilliseconds: 8000, mets: 3.5, muscleImpact: '10000000000000' },
  { title: '深蹲', clip: 'squat', lengthInMilliseconds: 6000, mets: 5, muscleImpact: '00000011000000' },
  { title: '开合跳', clip: 'jumping_jack', lengthInMilliseconds: 4000, mets: 8, muscleImpact: '10000001100000' },
];

/** The convertible bike is rebuilt between its moves. */
export const convertibleBike = '变形健身车';
const modes = [null, null, null, 'Mode_A', 'Mode_B1', 'Mode_C'];

export const moves = modes.map((mode, index) => {
  const { clip, ...move } = clips[index % clips.length]!;
  return {
    id: index + 1,
    ...move,
    imageUrl: `/media/covers/${clip}.webp`,
    videoLink: `/media/${clip}.mp4`,
    level: 2,
    loopTimes: 3,
    repeatTimes: 1,
    explain,
    breakTime: 10,
    deviceCategory: mode && convertibleBike,
    mode,
  };
});

/** `type` 动作分类 has moves to try one by one, 分类视频 a course that plays them in a row. */
export const moveCourses = [
  { type: '分类视频', title: '十分钟燃脂', cover: 'hiit', level: 3, rounds: 3, loops: '3,4,6' },
  { type: '分类视频', title: '热身唤醒', cover: 'basics', level: 1, rounds: 1, loops: '2,2,4' },
  { type: '动作分类', title: '全身动作', cover: 'bodyweight', level: 2, rounds: 1, loops: '3,3,3' },
].map(({ cover, ...course }, index) => ({
  id: index + 1,
  ...course,
  imageUrl: `/media/covers/${cover}.webp`,
  explain,
  breakTime: 15,
}));

export const teachingVideos = clips.map(({ title, clip }, index) => ({
  id: index + 1,
  isDel: '否',
  videoLink: `/media/${clip}.mp4`,
  videoPreview: `/media/covers/${clip}.webp`,
  deviceCategoryName: '',
  materialName: `${title}教学`,
  applicationScenes: '教学视频',
}));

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
