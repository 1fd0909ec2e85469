import type { settings as english } from '../en/settings';

export const settings: Record<keyof typeof english, string> = {
  targetStepNumber: '目标步数',
  modifyTheName: '修改名称',
  setTargetSteps: '设置目标步数',
  disClaimer: '免责声明',
  itsLastestVersion: '已经是最新版本!',
  enterFeedback: '请输入反馈内容',
  logoutTip: '确认要注销账户吗？注销后无法恢复数据',
  checkAndRead: '请阅读并勾选',
  logoutSuccess: '注销成功',
};
