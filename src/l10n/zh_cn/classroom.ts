import type { classroom as english } from '../en/classroom';

export const classroom: Record<keyof typeof english, string> = {
  free: '自由模式',
  deleteRecordConfirm: '删除这条记录？',
  aiFitnessClassroom: 'AI健身课堂',
  allTutorials: '全部课程',
  searchTutorials: '搜索课程 / 教练 / 器械',
};
