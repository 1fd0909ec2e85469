import type { posture as english } from '../en/posture';

export const posture: Record<keyof typeof english, string> = {
  retry: '重试',
  postureArms: '侧向抬臂',
  postureArmsHow: '双臂同时从体侧抬到最高再放下，重复 3 次',
  postureBegin: '开始初测',
  postureDetectorFailed: '动作识别未能启动，请检查网络后重试',
  postureGetReady: '准备…',
  postureGuest: '登录后可保存体态报告',
  postureHeadline: '约 1 分钟，3 个动作',
  postureIntroduction: '手机竖放在约 2 米外，让全身完整入镜。结果只看动作倾向，作为之后训练的对照基线。',
  postureNobody: '未检测到人体，请后退让全身入镜',
  postureNotMeasured: '没有检测到完整人体，点此重测',
  posturePelvisNote: '骨盆前倾需要侧面拍摄，本次不检测。',
  postureSaved: '已存入「我的」· 体态档案',
  postureSaveFailed: '保存失败，点此重试',
  postureSaving: '正在保存…',
  postureSquat: '深蹲评估',
  postureSquatHow: '双脚与肩同宽，慢慢蹲下再站起，重复 3 次',
  postureStand: '自然站立',
  postureStandHow: '面向镜头站直，双臂自然下垂，保持全身入镜',
};
