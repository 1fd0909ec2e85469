/** Courses name the item of a series that they belong to. One series is still being prepared. */
export const series = [
  {
    id: 'posture',
    name: '体态管理',
    nameEn: 'Posture & Alignment',
    icon: '🧘',
    goal: '改善久坐僵硬、圆肩驼背、脊柱活动度、骨盆前倾 / 后倾、肩颈酸痛。',
    coverUrl: '/media/covers/series_posture.webp',
    items: [
      { id: 101, name: '功能性伸展训练', coach: '周予安' },
      { id: 102, name: '混合瑜伽', coach: '林知夏' },
      { id: 103, name: '皮拉提斯', coach: '沈若宁' },
      { id: 104, name: '自重健身', coach: '陆一鸣' },
    ],
  },
  {
    id: 'postnatal',
    name: '产后恢复',
    nameEn: 'Postnatal Core & Pelvic Recovery',
    icon: '🌸',
    goal: '深层腹横肌激活、骨盆带稳定性重建、臀部肌群激活（告别盲目卷腹）。',
    coverUrl: '/media/covers/series_postnatal.webp',
    items: [
      { id: 201, name: '芭蕾提斯', coach: '苏晚晴' },
      { id: 202, name: '骨盆核心', coach: '沈若宁' },
      { id: 203, name: '弹力带', coach: '何书瑶' },
    ],
  },
  {
    id: 'senior',
    name: '银发体适能',
    nameEn: 'Senior Fitness & Mobility',
    icon: '🚶',
    goal: '关节友善、坐站平衡防跌倒、中低强度维持肌肉量、柔和心肺。',
    coverUrl: '/media/covers/series_senior.webp',
    items: [
      { id: 301, name: '青春永驻系列', coach: '何书瑶' },
      { id: 302, name: '师傅太极拳', coach: '顾长川' },
      { id: 303, name: '基础运动', coach: '陆一鸣' },
    ],
  },
  {
    id: 'rehab',
    name: '运动康复私教',
    nameEn: 'Medical Fitness & Functional Rehab',
    icon: '🏃',
    goal: '下肢链强化、肩袖与上肢功能重塑、跑步损伤预防、功能性核心。',
    coverUrl: '/media/covers/series_rehab.webp',
    items: [
      { id: 401, name: '跑者健身营', coach: '程砚秋' },
      { id: 402, name: '狂野动物式', coach: '陆一鸣' },
      { id: 403, name: '终极健腹', coach: '程砚秋' },
    ],
  },
  {
    id: 'teens',
    name: '青少年体能',
    nameEn: 'Fitness for Teens',
    icon: '🎒',
    goal: '课程筹备中：坐姿、体测与协调性。',
    coverUrl: '',
    items: [],
  },
];

export const categories = [
  { id: 11, name: '全身燃脂' },
  { id: 12, name: '核心塑形' },
  { id: 13, name: '瑜伽拉伸' },
  { id: 14, name: '力量塑形' },
  { id: 15, name: '舒缓康复' },
];

export const filterOptions = [
  ...['全身燃脂', '核心塑形', '臀腿线条', '肩背体态', '产后恢复'].map((name) => ({ kind: 'body', name })),
  { kind: 'brand', name: 'Kestune', optValue: 'tarvex' },
  { kind: 'brand', name: 'Orvane', optValue: 'orvane' },
  ...['徒手自重', '弹力带', '哑铃', '智能跳绳'].map((name) => ({ kind: 'gear', name })),
];

export const coachIntro = {
  eyebrow: 'AI INTRO',
  title: '1 分钟看懂小岚教练',
  features: '全身骨骼追踪 · 实时纠错 · AI 动作比对',
  tags: ['实时纠错', 'AI 动作比对', '语音陪练'],
  coverUrl: '/media/covers/basics.webp',
  videoUrl: '/media/warm_up.mp4',
};
