import { beforeEach, expect, test, vi } from 'vitest';
import * as z from 'zod/mini';
import { noUser } from '../backend/login_response';
import { FakeHistory } from '../platform/fake/history';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { Navigator } from '../platform/navigator';
import { settings } from '../platform/settings';
import { StorageService } from '../platform/storage_service';
import type { StoredKey } from '../platform/stored_keys';
import { UserStore } from './user_store';

const lan = { ...noUser, userId: 7, token: 'token', phone: '13800138000', sportPref: 'rope' };

let disk: MemoryDisk;
let storage: StorageService;
let navigator: Navigator;
let user: UserStore;

/** What the next start of the app finds. */
async function restart() {
  storage = await StorageService.open(disk);
  navigator = new Navigator(new FakeHistory());
  void navigator.push('/main-page');
  user = new UserStore(storage, navigator);
  user.init();
}

beforeEach(async () => {
  disk = new MemoryDisk();
  await restart();
});

test('a login survives a restart, a damaged record counts as none', async () => {
  await user.updateUserData(lan);
  user.saveCurrentWeight(71.5);
  await restart();
  expect([user.userData.value, user.currentWeight.value, user.initWeight.value]).toEqual([lan, 71.5, -1]);

  const log = vi.spyOn(console, 'error').mockReturnValueOnce();
  disk.written.set('LOGIN_RESPONSE', '{"token":SECRET');
  await restart();
  expect(user.userData.value).toEqual(noUser);
  expect(String(log.mock.calls)).not.toContain('SECRET');
});

test('after a logout nothing of the person is left, the choices of the phone stay', async () => {
  await user.updateUserData(lan);
  user.saveCurrentWeight(71.5);
  user.saveInitWeight(80);
  await storage.saveObj('STEP_HISTORY', { '2025-03-01': 900 });
  await storage.save('IS_FIRST_USE', false);
  const waiting = ['unsent_workouts', 'running_workouts', 'unsent_weighings', 'unsent_reports', 'rx_course_progress'];
  for (const key of waiting) await storage.saveObj(key as StoredKey, []);
  const devices = ['rope of Lan'];
  user.onLogout(() => void devices.pop());
  const { sessionGeneration } = user;

  await user.logout();

  expect(Object.fromEntries(disk.written)).toEqual({
    IS_FIRST_USE: false,
    ...Object.fromEntries(waiting.map((key) => [key, '[]'])), // Each says whose it is.
  });
  expect([user.userData.value, user.currentWeight.value, user.initWeight.value]).toEqual([noUser, -1, -1]);
  expect([user.sessionAbandoned, user.sessionGeneration, devices]).toEqual([true, sessionGeneration, []]);
  expect(navigator.stack.value.map(({ name }) => name)).toEqual(['/login']);
});

test('whoever logs out is forgotten even if the app is ended during it', async () => {
  await user.updateUserData(lan);
  user.saveCurrentWeight(71.5);
  const write = disk.write.bind(disk);
  vi.spyOn(disk, 'write').mockResolvedValue().mockImplementationOnce(write);
  await user.logout();
  expect(disk.written.size).toBe(0);
});

test('a login right behind a logout is kept', async () => {
  await user.updateUserData(lan);
  const leaving = user.logout();
  void user.updateUserData({ ...lan, userId: 8 });
  await leaving;
  expect([user.userId, user.token, user.sessionAbandoned]).toEqual([8, 'token', false]);
  await restart();
  expect(user.userId).toBe(8);
});

test('a reply about the same account keeps what it leaves out', () => {
  void user.updateUserData(lan);
  void user.updateUserData({ ...noUser, userId: 7, phone: '13900139000' });
  expect(user.userData.value).toEqual({ ...lan, phone: '13900139000' });

  void user.updateUserData({ ...noUser, userId: 8 });
  expect(user.userData.value).toEqual({ ...noUser, userId: 8 });
});

test('an account made through WeChat is only kept once it has a phone number', async () => {
  await user.updateUserData(lan);
  await user.logout();
  user.beginSession({ ...noUser, userId: 9, token: 'of WeChat' });
  user.renew('renewed');
  expect([user.token, user.sessionAbandoned, disk.written.size]).toEqual(['renewed', false, 0]);

  await user.updateUserData({ ...noUser, userId: 9, phone: '13800138000' });
  expect(storage.getObj('LOGIN_RESPONSE', z.object({ token: z.string() }))).toEqual({ token: 'renewed' });
});

test('a guest is known by the phone number', () => {
  void user.updateUserData({ ...lan, phone: settings.guestPhone });
  expect(user.isGuest).toBe(true);
});

test.each([
  [80, 75, '70', 50],
  [80, 69, '70', 100],
  [80, 75, '85', 0],
  [-1, 75, '70', 0],
  [80, 75, 'soon', 0],
  [80, 78, '73', 28],
])('from %f to %f kg with the goal %s are %i %%', (start, current, goalBodyWeight, expected) => {
  void user.updateUserData({ ...lan, goalBodyWeight });
  user.saveInitWeight(start);
  user.saveCurrentWeight(current);
  expect(user.getSubtractedWeightPer()).toBe(expected);
});
