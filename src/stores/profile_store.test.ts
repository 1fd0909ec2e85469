import { beforeEach, expect, test, vi } from 'vitest';
import { noUser } from '../backend/login_response';
import { FakeHistory } from '../platform/fake/history';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { Navigator } from '../platform/navigator';
import type { Pictures } from '../platform/pictures';
import { StorageService } from '../platform/storage_service';
import { ProfileStore } from './profile_store';
import { UserStore } from './user_store';

const done = { ok: true, data: null } as const;
const net = {
  addBodyWeight: vi.fn(async () => done),
  updatePersonalInformation: vi.fn(async () => done),
  uploadFile: vi.fn(async (_file: Blob, _name: string) => ({ ok: true, data: '/media/new.jpg' }) as const),
};
const pictures: Pictures = { pick: async () => new Blob(['picture']), toJpeg: async () => new Blob(['JPEG']) };
let user: UserStore;
let profile: ProfileStore;

beforeEach(async () => {
  vi.clearAllMocks();
  user = new UserStore(await StorageService.open(new MemoryDisk()), new Navigator(new FakeHistory()));
  await user.updateUserData({ ...noUser, userId: 7, token: 'token', userName: 'Lan', sex: '女' });
  profile = new ProfileStore(user, net, pictures);
});

test('what is filled in changes the record, and the reply comes back', async () => {
  const request = { userName: '小岚', sex: '' };
  expect(await profile.updatePersonalInformation(request)).toBe(done);
  expect(user.userData.value).toMatchObject({ userName: '小岚', sex: '女' });
  expect(net.updatePersonalInformation).toHaveBeenCalledWith(request);
});

test('a new avatar is uploaded and becomes part of the record', async () => {
  await profile.updateImage();
  expect(net.uploadFile).toHaveBeenCalledWith(expect.any(Blob), 'compress_avatar.jpg');
  expect(user.userData.value.avatar).toBe('/media/new.jpg');
});

test('a picture that is none changes nothing, and says so', async () => {
  vi.spyOn(pictures, 'toJpeg').mockResolvedValueOnce(undefined);
  expect(await profile.updateImage()).toMatchObject({ ok: false, why: 'unreadable' });
  expect(net.uploadFile).not.toHaveBeenCalled();
});

test('an avatar that arrives after another login stays with nobody', async () => {
  net.uploadFile.mockImplementationOnce(async () => {
    void user.updateUserData({ ...noUser, userId: 8, token: 'other' });
    return { ok: true, data: '/media/new.jpg' };
  });
  expect(await profile.updateImage()).toMatchObject({ ok: false, why: 'sessionEnded' });
  expect([user.userData.value.avatar, net.updatePersonalInformation.mock.calls]).toEqual([null, []]);
});
