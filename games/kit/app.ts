import type { FromGame, ToGame } from '../../src/screens/media/game_messages';

/** What the app around the game has told. */
export const app: ToGame = { title: '', language: 'zh-CN', turned: 0 };

export const tellApp = (message: FromGame) => parent.postMessage(message, '*'); // A frame isn't told whose it is.

/** Resolves when the app has answered for the first time. Whenever the page may have been turned, it is asked again. */
export const meetApp = () =>
  new Promise<void>((resolve) => {
    addEventListener('message', ({ source, data }: MessageEvent<ToGame>) => {
      if (source !== parent) return;
      Object.assign(app, data);
      resolve();
    });
    const ask = () => tellApp({ kind: 'ready' });
    addEventListener('resize', ask);
    ask();
  });
