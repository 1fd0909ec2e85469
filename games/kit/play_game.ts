import type { Locale } from '../../src/l10n/translate';
import { app, meetApp, tellApp } from './app';
import { setDensity, type Pen } from './clay';
import { PlayerControls, type Controls } from './controls';
import { openSound, sounds } from './sounds';

/** What can be seen, in units of the game: its field, and whatever the screen has left around it */
export interface View {
  left: number;
  top: number;
  width: number;
  height: number;
}

/** One try, from the start to the last life */
export interface Round {
  readonly score: number;
  readonly isOver: boolean;
  /** Lives, level, time: what stands beside the score */
  readonly state: string;
  step(seconds: number, controls: Controls): void;
  draw(pen: Pen, view: View): void;
}

export interface Texts {
  byTilt: string;
  byFinger: string;
}

interface Game {
  texts: Record<Locale, Texts>;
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
    best: 'Your best: ',
    newBest: 'A new best! Can you beat that, too?',
  },
  'zh-CN': {
    play: '开始',
    again: '再玩一次',
    goOn: '继续',
    leave: '退出',
    pause: '暂停',
    paused: '歇一歇',
    best: '最高分：',
    newBest: '新纪录！还能更高吗？',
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
  const texts = game.texts[app.language];
  const say = words[app.language];
  document.documentElement.lang = app.language;

  const canvas = find<HTMLCanvasElement>('canvas');
  const pen = canvas.getContext('2d')!;
  const [header, panel, count] = [find('header'), find('#panel'), find('#count')];
  /** Units for one pixel */
  let scale = 1;
  let view: View;
  const fit = () => {
    scale = Math.max(game.width / innerWidth, game.height / innerHeight);
    const [width, height] = [innerWidth * scale, innerHeight * scale];
    view = { left: (game.width - width) / 2, top: (game.height - height) / 2, width, height };

    const sharpness = Math.min(devicePixelRatio, 2); // More costs phones their speed and shows nothing.
    [canvas.width, canvas.height] = [innerWidth * sharpness, innerHeight * sharpness];
    const density = sharpness / scale;
    setDensity(density);
    pen.setTransform(density, 0, 0, density, -view.left * density, -view.top * density);
  };
  fit();
  const controls = new PlayerControls(canvas, ({ offsetX, offsetY }) => ({
    x: view.left + offsetX * scale,
    y: view.top + offsetY * scale,
  }));

  let round = game.begin();
  let isRunning = false;
  let countdown = 0; // Of the latest start: an older one goes no further.

  const show = (title: string, figure: string, text: string, action: string) => {
    isRunning = false;
    countdown++;
    find('h1').textContent = title;
    find('#figure').textContent = figure;
    find('#text').textContent = text;
    find('#play').textContent = action;
    header.hidden = count.hidden = true;
    panel.hidden = false;
  };
  const showScore = () => {
    find('#score').textContent = String(round.score);
    find('#state').textContent = round.state;
  };

  /** Time to get back into position */
  async function start() {
    const own = ++countdown;
    panel.hidden = true;
    header.hidden = count.hidden = false;
    showScore();
    for (const number of [3, 2, 1]) {
      count.textContent = String(number);
      sounds.tick();
      await new Promise((resolve) => setTimeout(resolve, countMs));
      if (own !== countdown) return;
    }
    count.hidden = true;
    sounds.begin();
    controls.reset();
    isRunning = true;
  }

  const finish = () => {
    sounds.end();
    const isBest = round.score > app.best;
    if (isBest) {
      app.best = round.score;
      tellApp({ kind: 'best', score: round.score });
    }
    show(app.title, String(round.score), isBest ? say.newBest : say.best + app.best, say.again);
  };
  const pause = () => {
    if (panel.hidden) show(say.paused, '', '', say.goOn);
  };

  find('#leave').textContent = say.leave;
  find('#leave').onclick = () => tellApp({ kind: 'quit' });
  find('#pause').ariaLabel = say.pause;
  find('#pause').onclick = pause;
  find('#play').onclick = () => {
    openSound();
    if (round.isOver) round = game.begin();
    void start();
  };
  document.addEventListener('visibilitychange', () => document.hidden && pause());
  addEventListener('resize', fit);

  let last = performance.now();
  let lag = 0;
  const frame = (now: number) => {
    lag += Math.min(longestFrameSeconds, (now - last) / 1000);
    last = now;
    for (; lag >= stepSeconds; lag -= stepSeconds) {
      if (isRunning && !round.isOver) round.step(stepSeconds, controls);
    }
    round.draw(pen, view);
    if (isRunning) showScore();
    if (isRunning && round.isOver) finish();
    requestAnimationFrame(frame);
  };
  requestAnimationFrame(frame);

  const introduce = () =>
    show(
      app.title,
      '',
      [controls.hasMotion ? texts.byTilt : texts.byFinger, app.best ? say.best + app.best : ''].join('\n').trim(),
      say.play,
    );
  setTimeout(introduce, motionWaitMs);
}
