import type { deviceKinds as english } from '../en/device_kinds';

export const deviceKinds: Record<keyof typeof english, string> = {
  browserWithoutBluetooth: '这个浏览器无法连接蓝牙设备，请在安卓手机的 Chrome 中打开本应用。',
  released: '已释放',
  stateUnknown: '未知',
  freedomMode: '自由模式',
  timeMode: '倒计时模式',
  countMode: '倒计数模式',
  repsUnit: '个',
  repsPerMinute: '个/min',
};
