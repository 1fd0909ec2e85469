import { beforeEach, expect, test, vi } from 'vitest';
import { noUser } from '../backend/login_response';
import { FakeHistory } from '../platform/fake/history';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { Navigator } from '../platform/navigator';
import { StorageService } from '../platform/storage_service';
import { OldLogin } from './old_login';
import { UserStore } from './user_store';

const disk = new MemoryDisk();
beforeEach(() => disk.written.clear());

async function start(
  oldRecord: string | null,
  reply: object = { ok: true, data: [{ ...noUser, userId: 7, userName: 'Lan' }] },
) {
  const storage = await StorageService.open(disk);
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/main-page');
  const user = new UserStore(storage, navigator);
  const cache = { init: async () => null, get: async () => oldRecord };
  const net = { queryPersonalInformation: vi.fn().mockResolvedValue(reply) };
  await new OldLogin(cache, storage, user, net).handleOldData();
  user.init();
  return user;
}

test('the login of the previous version is taken over, but does not return after a logout', async () => {
  const old = '{"userId":"7","token":"old"}';
  const user = await start(old);
  expect(user.userData.value).toEqual({ ...noUser, userId: 7, userName: 'Lan', token: 'old' });
  await user.logout();
  expect((await start(old)).userId).toBeNull();
});

test('without a connection the login is taken over all the same', async () => {
  const old = '{"userId":"7","token":"old"}';
  await start(old, { ok: false, why: 'offline' });
  expect((await start(old)).token).toBe('old');
});

test.each([null, 'no JSON', '{"userId":"7"}', '{"userId":"x7","token":"old"}'])('%s is no login', async (old) => {
  expect((await start(old)).userData.value).toEqual(noUser);
});
