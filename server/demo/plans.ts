/** Each plan repeats its week; a day without a course is for rest. */
export const plans = [
  {
    id: 1,
    name: '21 天体态重塑',
    days: 21,
    cover: 'series_posture',
    deviceNote: '徒手即可，备一张瑜伽垫',
    week: ['KT002', 'KT003', 'KT005', null, 'KT006', 'KT004', null],
  },
  {
    id: 2,
    name: '14 天燃脂入门',
    days: 14,
    cover: 'hiit',
    deviceNote: '可搭配焰跃跳绳',
    week: ['KT001', 'KT010', null, 'KT014', 'KT020', 'KT010', null],
  },
  {
    id: 3,
    name: '28 天核心进阶',
    days: 28,
    cover: 'core',
    deviceNote: '第二周起需要弹力带',
    week: ['KT005', 'KT019', 'KT009', null, 'KT019', 'KT005', 'KT013'],
  },
];

/** One is under way since last week, with a day missed; the other is over. */
export const joined = [
  { planId: 1, daysAgo: 8, doneDays: [1, 2, 3, 5, 8] },
  { planId: 2, daysAgo: 20, doneDays: [1, 2, 4, 6] },
];
