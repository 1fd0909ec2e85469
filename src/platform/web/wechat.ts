import type { WeChat } from '../wechat';

/** Web pages can't reach the WeChat app, so what needs it isn't offered. */
export const webWeChat: WeChat = {
  register() {},
  isInstalled: async () => false,
  authorise: async () => false,
  shareImage: async () => false,
  onResponse() {},
};
