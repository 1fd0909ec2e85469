import { wait, type Clock } from '../../platform/clock';
import { logError } from '../../platform/log';
import type { Navigator, Route } from '../../platform/navigator';
import { clamp } from '../../platform/numbers';
import type { AppStore } from '../../stores/app_store';
import type { OldLogin } from '../../stores/old_login';
import type { UserStore } from '../../stores/user_store';
import { FloatingAIButton } from '../../ui/floating_ai_button';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/index': object;
  }
}

const splashMs = 3000;

/** What must happen before any other screen: consent on the first launch, and finding out who is signed in. */
export class IndexController {
  readonly #life = new AbortController();

  constructor(
    private readonly app: Pick<AppStore, 'isFirstUse' | 'saveIsFirstUse'>,
    private readonly oldLogin: Pick<OldLogin, 'handleOldData'>,
    private readonly user: Pick<UserStore, 'init' | 'userId'>,
    private readonly navigator: Navigator,
    private readonly route: Route<'/index'>,
    private readonly clock: Clock,
  ) {}

  async onReady() {
    if (this.app.isFirstUse.value) await this.#askOnLaunch();
    await this.#initData();
  }

  onClose() {
    this.#life.abort();
  }

  /** Whoever doesn't agree is asked again at the next launch. */
  async #askOnLaunch() {
    if (await this.navigator.push('PrivacyPolicyDialog')) this.app.saveIsFirstUse();
  }

  async #initData() {
    const start = this.clock.now();
    // What an earlier version or run left behind may be unreadable: the person then signs in anew.
    for (const restore of [() => this.oldLogin.handleOldData(), () => this.user.init()]) {
      try {
        await restore();
      } catch (error) {
        logError('restoring the session', error);
      }
    }
    FloatingAIButton.setVisible();
    const spentMs = clamp(this.clock.now() - start, 0, splashMs); // The phone's clock may have been set back.
    await wait(this.clock, splashMs - spentMs, this.#life.signal);
    if (this.#life.signal.aborted) return;
    void this.navigator.replace(this.route, this.user.userId === null ? '/login' : '/main-page');
  }
}
