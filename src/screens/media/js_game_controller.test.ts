import { expect, test } from 'vitest';
import { FakeHistory } from '../../platform/fake/history';
import { Navigator, type Route } from '../../platform/navigator';
import { JSGameController } from './js_game_controller';

function open(orientation: string) {
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/main-page');
  void navigator.push('/js_game', { html: 'maze.html', title: '刺猬妈妈要回家', orientation });
  const route = navigator.top.value as Route<'/js_game'>;
  const game = new JSGameController(route, async (address) => `the page of ${address}`);
  game.onInit();
  return { game, route, navigator };
}

test('only games that are played on their side turn the page, and keep it so', () => {
  expect(open('portrait').route.orientation.value).toBe('portrait');

  const { game, route } = open('reverseLandscape');
  expect(route.orientation.value).toBe('landscape');
  route.orientation.value = 'portrait'; // As when full screen ends
  expect(route.orientation.value).toBe('landscape');
  game.onClose();
});

test('a game hears where it is, and leaves by a message', () => {
  const { game, navigator } = open('portrait');
  expect(game.hear({ kind: 'ready' }, 90)).toEqual({ title: '刺猬妈妈要回家', language: 'zh-CN', turned: 90 });
  game.hear({ kind: 'quit' }, 0);
  expect(navigator.top.value?.name).toBe('/main-page');
});
