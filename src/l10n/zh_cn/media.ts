import type { media as english } from '../en/media';

export const media: Record<keyof typeof english, string> = {
  addressRefused: '无法打开此页面：地址不是有效的网址。',
  exitFullScreen: '退出全屏',
  videoPosition: '播放位置',
};
