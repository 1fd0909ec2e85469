const text = '训练目标：建立正确的动作模式，提升心肺与力量。\n练习前准备：留出两米见方的空地，穿运动鞋，准备一杯水。';

let id = 0;
const free = (title: string, cover: string, level?: number, content?: string) => ({
  id: ++id,
  type: '免费课程',
  title,
  content,
  image_url: `/media/covers/${cover}.webp`,
  level,
  explain: text,
});

/** The courses that are open to everyone */
export const freeCourses = {
  strongManList: [free('自重力量入门', 'bodyweight', 1), free('俯卧撑挑战', 'push_up', 3)],
  goddessList: [free('马甲线养成', 'core', 2), free('芭蕾臀腿', 'barre', 2)],
  aerobicFatReductionList: [free('低冲击燃脂', 'side_steps', 1), free('踢拳有氧', 'kickboxing', 3)],
  equipmentTrainingList: [
    free('哑铃全身训练', 'dumbbells', undefined, '一副哑铃练全身'),
    free('弹力带塑形', 'resistance_band', undefined, '一条弹力带'),
  ],
  fitnessAccessoriesList: [
    free('跳绳基础教学', 'jump_rope', undefined, '从第一跳开始'),
    // All that a course may lack
    { id: ++id, type: '免费课程', title: '瑜伽垫的选择', image_url: '' },
  ],
};

export const adverts = [
  {
    title: '两分钟，认识你的 AI 教练',
    picture: '/media/covers/series_posture.webp',
    link: '/media/warm_up.mp4',
    action: 1,
  },
];
