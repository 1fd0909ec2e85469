import type { statistics as english } from '../en/statistics';

export const statistics: Record<keyof typeof english, string> = {
  heatConsumption: '消耗热量',
  currentJump: '当前连跳',
  maximumLinkJump: '最大连跳',
  week: '周',
  month: '月',
  year: '年',
  thisMonth: '本月',
  statisticsPage: '统计页面',
  noData: '暂无数据',
  totalTrainingTimes: '总训练次数',
  totalHeatConsumption: '总消耗热量',
  currentData: '当前数据',
  meanVelocity: '平均速度',
  historyData: '历史数据',
  exerciseFrequency: '运动次数',
};
