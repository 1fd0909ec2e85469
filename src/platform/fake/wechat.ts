import type { WeChat, WeChatResponse } from '../wechat';

/** A phone with WeChat, where the test answers for the person. */
export class FakeWeChat implements WeChat {
  isThere = true;
  /** Of the last authorisation */
  state = '';
  readonly shared: string[] = [];
  answer: (response: WeChatResponse) => void = () => {};

  register() {}

  isInstalled = async () => this.isThere;

  async authorise({ state }: { state: string }) {
    this.state = state;
    return this.isThere;
  }

  async shareImage(_: Blob, scene: string) {
    this.shared.push(scene);
    return true;
  }

  onResponse(listener: (response: WeChatResponse) => void) {
    this.answer = listener;
  }
}
