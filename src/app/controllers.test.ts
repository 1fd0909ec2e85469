import { expect, test, vi } from 'vitest';
import { Controllers } from './controllers';

const settle = () => new Promise((resolve) => setTimeout(resolve));

test('a view takes its controller with it and uncovers that of the same page below', async () => {
  const calls: string[] = [];
  class Controller {
    constructor(private readonly name: string) {}
    onInit = async () => void calls.push(`${this.name} init`);
    onReady = () => void calls.push(`${this.name} ready`);
    onClose = () => void calls.push(`${this.name} close`);
  }
  const controllers = new Controllers(async () => {});
  const [lower, upper] = [{}, {}];

  const first = controllers.add(new Controller('first'), lower);
  const second = controllers.add(new Controller('second'), upper);
  expect(controllers.find(Controller)).toBe(second);
  controllers.close(upper); // Before its first frame: it never becomes ready.
  expect(controllers.find(Controller)).toBe(first);

  await settle();
  controllers.close(lower);
  expect(controllers.find(Controller)).toBeUndefined();
  expect(calls).toEqual(['first init', 'second init', 'second close', 'first ready', 'first close']);
});

test('a failing start does not keep a controller from its later moments', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const onReady = vi.fn();
  class Unlucky {
    onReady = onReady;
    onInit() {
      throw new Error('unreadable');
    }
  }
  new Controllers(async () => {}).add(new Unlucky(), {});
  await settle();
  expect([onReady.mock.calls.length, log.mock.calls.length]).toEqual([1, 1]);
});

test('what several views share stays until the last of them has gone', () => {
  const onClose = vi.fn();
  class Shared {
    onClose = onClose;
  }
  const controllers = new Controllers(async () => {});
  const [tab, page] = [{}, {}];
  const shared = controllers.share(Shared, () => new Shared(), tab);
  expect(controllers.share(Shared, () => new Shared(), page)).toBe(shared);
  controllers.close(tab);
  expect([controllers.find(Shared), onClose.mock.calls.length]).toEqual([shared, 0]);
  controllers.close(page);
  expect([controllers.find(Shared), onClose.mock.calls.length]).toEqual([undefined, 1]);
});
