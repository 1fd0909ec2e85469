import { effect } from '@preact/signals';
import { connectionFailure, type Reply } from '../../backend/reply';
import { locale, translateText } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { PageData } from '../shared/page_data';
import type { FromGame, ToGame } from './game_messages';

export class JSGameController {
  readonly param;
  /** The whole game in one page, because a frame without an address of its own can't start offline. */
  readonly page = new PageData(() => this.#fetch());
  #stopTurning = () => {};

  constructor(
    private readonly route: Route<'/js_game'>,
    private readonly fetchPage: (address: string) => Promise<string>,
  ) {
    this.param = route.arguments;
  }

  onInit() {
    const { orientation } = this.route;
    // Again whenever someone leaves the full screen by the phone's own gesture.
    if (this.param.orientation !== 'portrait') {
      this.#stopTurning = effect(() => void (orientation.value !== 'landscape' && (orientation.value = 'landscape')));
    }
    void this.page.load();
  }

  onClose() {
    this.#stopTurning();
    this.page.onClose();
  }

  /** Answers what a game says. `turned`: how the page lies on the phone now. */
  hear(message: FromGame, turned: number): ToGame | undefined {
    if (message.kind === 'quit') this.route.close();
    if (message.kind !== 'ready') return undefined;
    return { title: this.title, language: locale.value, turned };
  }

  get title() {
    return translateText(this.param.title);
  }

  async #fetch(): Promise<Reply<string>> {
    try {
      return { ok: true, data: await this.fetchPage(`/${this.param.html}`) };
    } catch {
      return connectionFailure();
    }
  }
}
