import { expect, test } from 'vitest';
import { FakeHistory } from '../../platform/fake/history';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import { Navigator, type Route } from '../../platform/navigator';
import { StorageService } from '../../platform/storage_service';
import { JSGameController } from './js_game_controller';

async function open(orientation: string, storage?: StorageService) {
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/main-page');
  void navigator.push('/js_game', { html: 'maze.html', title: '刺猬妈妈要回家', orientation });
  const route = navigator.top.value as Route<'/js_game'>;
  const kept = storage ?? (await StorageService.open(new MemoryDisk()));
  const game = new JSGameController(route, kept, async (address) => `the page of ${address}`);
  game.onInit();
  return { game, route, navigator, storage: kept };
}

test('only games that are played on their side turn the page, and keep it so', async () => {
  expect((await open('portrait')).route.orientation.value).toBe('portrait');

  const { game, route } = await open('reverseLandscape');
  expect(route.orientation.value).toBe('landscape');
  route.orientation.value = 'portrait'; // As when full screen ends
  expect(route.orientation.value).toBe('landscape');
  game.onClose();
});

test('a game hears of the best score so far, and leaves by a message', async () => {
  const { game, storage, navigator } = await open('portrait');
  game.hear({ kind: 'best', score: 120 }, 0);
  game.hear({ kind: 'best', score: 80 }, 0);
  const again = await open('portrait', storage);
  expect(again.game.hear({ kind: 'ready' }, 90)).toEqual({
    title: '刺猬妈妈要回家',
    language: 'zh-CN',
    best: 120,
    turned: 90,
  });
  game.hear({ kind: 'quit' }, 0);
  expect(navigator.top.value?.name).toBe('/main-page');
});
