import { effect } from '@preact/signals';
import * as z from 'zod/mini';
import { connectionFailure, type Reply } from '../../backend/reply';
import { locale, translateText } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import type { StorageService } from '../../platform/storage_service';
import { PageData } from '../shared/page_data';
import type { FromGame, ToGame } from './game_messages';

const bestScores = z.record(z.string(), z.number());

export class JSGameController {
  readonly param;
  /** The whole game in one page, because a frame without an address of its own can't start offline. */
  readonly page = new PageData(() => this.#fetch());
  #stopTurning = () => {};

  constructor(
    private readonly route: Route<'/js_game'>,
    private readonly storage: Pick<StorageService, 'getObj' | 'saveObj'>,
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
    if (message.kind === 'best') this.#keep(message.score);
    if (message.kind !== 'ready') return undefined;
    return { title: this.title, language: locale.value, best: this.#best, turned };
  }

  get title() {
    return translateText(this.param.title);
  }

  get #bests() {
    return this.storage.getObj('game_best_scores', bestScores) ?? {};
  }

  get #best() {
    return this.#bests[this.param.html] ?? 0;
  }

  #keep(score: number) {
    if (score > this.#best) void this.storage.saveObj('game_best_scores', { ...this.#bests, [this.param.html]: score });
  }

  async #fetch(): Promise<Reply<string>> {
    try {
      return { ok: true, data: await this.fetchPage(`/${this.param.html}`) };
    } catch {
      return connectionFailure();
    }
  }
}
