import type { Locale } from '../../src/l10n/translate';
import { app, meetApp, tellApp } from './app';
import type { Pen } from './clay';
import { askForMotion, PlayerControls, type Controls } from './controls';
import { openSound, sounds } from './sounds';
import { Stage, type View } from './stage';

/** One try, from the start to the last life */
export interface Round {
  readonly score: number;
  readonly isOver: boolean;
  /** Lives, level, time: what stands beside the score */
  readonly state: string;
  step(seconds: number, controls: Controls): void;
  draw(pen: Pen, view: View): void;
}

interface Game {
  /** How it is played */
  texts: Record<Locale, { byTilt: string; byFinger: string }>;
  /** The field, in units of the game's own */
  width: number;
  height: number;
  begin(): Round;
}

const words = {
  en: {
    play: 'Play',
    again: 'Play again',
    goOn: 'Go on',
    leave: 'Leave',
    pause: 'Pause',
    paused: 'Take a breath',
  },
  'zh-CN': {
    play: '开始',
    again: '再玩一次',
    goOn: '继续',
    leave: '退出',
    pause: '暂停',
    paused: '歇一歇',
  },
};

/** Short, so that nothing flies through a wall between two steps. */
const stepSeconds = 1 / 120;
const longestFrameSeconds = 0.1;
const countMs = 700;
/** So long a phone may need to tell that it has a sense of motion. */
const motionWaitMs = 250;

const find = <E extends HTMLElement>(selector: string) => document.querySelector<E>(selector)!;

/** Runs a game in its frame: first the way to play it, then round after round. */
export async function playGame(game: Game) {
  await meetApp();
  const play = new Play(game);
  setTimeout(play.introduce, motionWaitMs);
}

class Play {
  readonly #words = words[app.language];
  readonly #stage;
  readonly #controls;
  #round: Round;
  #isRunning = false;
  /** Of the latest start: an older one counts no further. */
  #countdown = 0;
  #lastFrame = performance.now();
  #lag = 0;

  constructor(private readonly game: Game) {
    this.#stage = new Stage(find<HTMLCanvasElement>('canvas'), game);
    this.#controls = new PlayerControls(this.#stage.canvas, this.#stage.place);
    this.#round = game.begin();

    document.documentElement.lang = app.language;
    find('#leave').textContent = this.#words.leave;
    find('#leave').onclick = () => tellApp({ kind: 'quit' });
    find('#pause').ariaLabel = this.#words.pause;
    find('#pause').onclick = this.#pause;
    find('#play').onclick = this.#start;
    document.addEventListener('visibilitychange', () => document.hidden && this.#pause());
    requestAnimationFrame(this.#frame);
  }

  introduce = () => {
    const { byTilt, byFinger } = this.game.texts[app.language];
    this.#show({
      title: app.title,
      text: this.#controls.hasMotion ? byTilt : byFinger,
      action: this.#words.play,
    });
  };

  readonly #pause = () => {
    if (find('#panel').hidden) this.#show({ title: this.#words.paused, action: this.#words.goOn });
  };

  #finish() {
    sounds.end();
    this.#show({ title: app.title, figure: String(this.#round.score), action: this.#words.again });
  }

  #show({ title, figure = '', text = '', action }: { title: string; figure?: string; text?: string; action: string }) {
    this.#isRunning = false;
    this.#countdown++;
    find('h1').textContent = title;
    find('#figure').textContent = figure;
    find('#text').textContent = text;
    find('#play').textContent = action;
    find('header').hidden = find('#count').hidden = true;
    find('#panel').hidden = false;
  }

  /** Begins a round, or goes on with it, after time enough to get into position. */
  readonly #start = async () => {
    openSound();
    void askForMotion();
    if (this.#round.isOver) this.#round = this.game.begin();
    const own = ++this.#countdown;
    const count = find('#count');
    find('#panel').hidden = true;
    find('header').hidden = count.hidden = false;
    this.#showScore();
    for (const number of [3, 2, 1]) {
      count.textContent = String(number);
      sounds.tick();
      await new Promise((resolve) => setTimeout(resolve, countMs));
      if (own !== this.#countdown) return;
    }
    count.hidden = true;
    sounds.begin();
    this.#controls.reset();
    this.#isRunning = true;
  };

  #showScore() {
    find('#score').textContent = String(this.#round.score);
    find('#state').textContent = this.#round.state;
  }

  readonly #frame = (now: number) => {
    this.#lag += Math.min(longestFrameSeconds, (now - this.#lastFrame) / 1000);
    this.#lastFrame = now;
    for (; this.#lag >= stepSeconds; this.#lag -= stepSeconds) {
      if (this.#isRunning && !this.#round.isOver) this.#round.step(stepSeconds, this.#controls);
    }
    this.#round.draw(this.#stage.pen, this.#stage.view);
    if (this.#isRunning) {
      this.#showScore();
      if (this.#round.isOver) this.#finish();
    }
    requestAnimationFrame(this.#frame);
  };
}
