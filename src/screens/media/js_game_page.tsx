import { useLayoutEffect, useRef } from 'preact/hooks';
import { PageDataView } from '../shared/page_data_view';
import type { FromGame } from './game_messages';
import type { JSGameController } from './js_game_controller';
import css from './js_game_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/js_game': {
      in: {
        /** A page of the app's own */
        html: string;
        title: string;
        /** "portrait"; anything else lies on its side. */
        orientation: string;
      };
    };
  }
}

/** Gives the whole screen to a game. */
export const JSGamePage = ({ game }: { game: JSGameController }) => (
  <main class={css.page}>
    <PageDataView of={game.page}>{(page) => <Frame game={game} page={page} />}</PageDataView>
  </main>
);

function Frame({ game, page }: { game: JSGameController; page: string }) {
  const frame = useRef<HTMLIFrameElement>(null);
  // In time for the game's first word, which it says once: later it would wait for an answer, all in black.
  useLayoutEffect(() => {
    const hear = ({ source, data }: MessageEvent<FromGame>) => {
      const { current } = frame; // Gone already, if the game speaks while its page closes.
      if (!current || source !== current.contentWindow) return;
      const answer = game.hear(data, turnOf(current));
      if (answer) current.contentWindow!.postMessage(answer, '*'); // It has no origin that could be named.
    };
    addEventListener('message', hear);
    return () => removeEventListener('message', hear);
  }, []);
  return (
    <iframe ref={frame} srcdoc={page} title={game.title} sandbox="allow-scripts" allow="accelerometer; gyroscope" />
  );
}

/** The phone may have turned the page, or else the stage has. */
function turnOf(frame: HTMLElement) {
  const { width, height } = frame.getBoundingClientRect();
  const isTurnedByStage = width > height !== frame.offsetWidth > frame.offsetHeight;
  return screen.orientation.angle + (isTurnedByStage ? 90 : 0);
}
