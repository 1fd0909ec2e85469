import { askForMotion } from '../../platform/web/motion';
import { marked } from '../../platform/web/own_code';
import type { RouteProps } from '../../platform/web/stage';
import { GameController } from '../../screens/main/game_controller';
import { GameView } from '../../screens/main/game_view';
import { JSGameController } from '../../screens/media/js_game_controller';
import { JSGamePage } from '../../screens/media/js_game_page';
import { services } from '../services';
import { useController } from '../use_controller';

export const GameTab = () => (
  <GameView game={useController(() => new GameController(services.navigator, askForMotion))} />
);

async function fetchPage(address: string) {
  const response = await fetch(address);
  if (!response.ok) throw new Error(`${address} answered with ${response.status}`);
  return marked(await response.text());
}

export const JSGame = ({ route }: RouteProps<'/js_game'>) => (
  <JSGamePage game={useController(() => new JSGameController(route, fetchPage))} />
);
