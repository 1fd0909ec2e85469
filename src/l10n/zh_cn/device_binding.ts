import type { deviceBinding as english } from '../en/device_binding';

export const deviceBinding: Record<keyof typeof english, string> = {
  stepSearch: '搜索',
  stepChoose: '选择',
  stepDone: '完成',
  deviceWithoutAddress: '设备地址为空，无法绑定',
  devicesMatching: '搜索到@count个设备',
  tapOnScale: '请持续轻踩，并保持屏幕常亮',
  scaleFound: '发现一台秤！当界面数值与秤上显示一致时请点击“确定绑定”，不一致时请点击“重新搜索”哟~',
  searchScaleAgain: '重新搜索',
  confirmBinding: '确定绑定',
  scaleUnreadable: '本应用暂时无法读取此秤',
};
