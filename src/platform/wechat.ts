import { settings } from './settings';

/** The WeChat app, where the phone has one. */
export interface WeChat {
  register(appId: string, universalLink: string): void;
  isInstalled(): Promise<boolean>;
  /** Lets the person decide inside WeChat. False when that can't be opened. */
  authorise(request: { scope: string; state: string }): Promise<boolean>;
  shareImage(picture: Blob, scene: 'friend' | 'timeline'): Promise<boolean>;
  onResponse(listener: (response: WeChatResponse) => void): void;
}

export interface WeChatResponse {
  /** 0 means success. */
  errCode: number;
  /** Only after an authorisation: what was sent along with the request. */
  state?: string;
  /** Only after an authorisation: proves the person to the backend, once. */
  code?: string;
}

/** `nothing` when the person never came back from WeChat, or without a code: there is nothing to tell them. */
export type Authorisation = { code: string } | 'notInstalled' | 'declined' | 'nothing';

export class WXManager {
  #state = '';
  #finish: (result: Authorisation) => void = () => {};

  constructor(private readonly weChat: WeChat) {
    weChat.register(settings.weChatAppId, settings.weChatUniversalLink);
    weChat.onResponse((response) => this.#hear(response));
  }

  hasInstallWX() {
    return this.weChat.isInstalled();
  }

  /** Asks the person for their WeChat identity. Another call or the end of `life` gives up an open one. */
  auth(life: AbortSignal): Promise<Authorisation> {
    this.#finish('nothing');
    const state = crypto.randomUUID();
    return new Promise((resolve) => {
      this.#state = state;
      this.#finish = resolve;
      life.addEventListener('abort', () => resolve('nothing'));
      void this.weChat
        .authorise({ scope: 'snsapi_userinfo', state })
        .then((isOpen) => isOpen || resolve('notInstalled'));
    });
  }

  shareImageToFriend(picture: Blob) {
    return this.#share(picture, 'friend');
  }

  shareImageToTimeline(picture: Blob) {
    return this.#share(picture, 'timeline');
  }

  async #share(picture: Blob, scene: 'friend' | 'timeline') {
    return picture.size > 0 && (await this.weChat.isInstalled()) && this.weChat.shareImage(picture, scene);
  }

  #hear({ errCode, state, code }: WeChatResponse) {
    // Any app may send an answer. One with somebody else's code would sign the person in to that account.
    if (state !== undefined && state !== this.#state) return;
    if (errCode !== 0) this.#finish('declined');
    else if (state) this.#finish(code ? { code } : 'nothing');
  }
}
