import { signal } from '@preact/signals';
import { beforeEach, expect, test, vi } from 'vitest';
import type { AddPushUpsRequest } from '../backend/history_net';
import { noUser } from '../backend/login_response';
import { connectionFailure, type Reply } from '../backend/reply';
import { FakeClock } from '../platform/fake/clock';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { StorageService } from '../platform/storage_service';
import { WorkoutUploads } from './workout_uploads';

const workout = (exerciseNumber: number): AddPushUpsRequest => ({
  exerciseNumber,
  exerciseTime: 60,
  burnCalories: 5,
  deviceType: '焰跃跳绳',
  todayDate: String(1_767_600_000_000 + exerciseNumber),
});
const refusal: Reply<unknown> = { ok: false, why: 'refused', message: '错误', code: 1 };
const busy: Reply<unknown> = { ...refusal, message: '系统繁忙', code: 500 };

const dayMs = 86_400_000;
let clock: FakeClock;
let disk: MemoryDisk;
let sent: number[];
let answer: (request: AddPushUpsRequest) => Reply<unknown>;
const userData = signal({ ...noUser, userId: 7 as number | null });
const open = async () => {
  const addPushUps = async (request: AddPushUpsRequest) => {
    const reply = answer(request);
    if (reply.ok) sent.push(request.exerciseNumber);
    return reply;
  };
  return new WorkoutUploads({ addPushUps }, await StorageService.open(disk), { userData }, clock);
};

beforeEach(() => {
  clock = new FakeClock();
  disk = new MemoryDisk();
  sent = [];
  answer = () => connectionFailure();
  userData.value = { ...noUser, userId: 7 };
});

test('what could not be sent waits for its own account, also over a restart, and is sent once', async () => {
  await (await open()).upload(workout(30));
  const uploads = await open();
  answer = () => ({ ok: true, data: null });
  userData.value = { ...noUser, userId: 8 };
  await uploads.sendUnsent();
  expect(sent).toEqual([]);
  userData.value = { ...noUser, userId: 7 };
  await Promise.all([uploads.sendUnsent(), uploads.sendUnsent()]);
  await uploads.sendUnsent();
  expect(sent).toEqual([30]);
});

test('the first that gets through again takes along what failed before', async () => {
  const uploads = await open();
  await uploads.upload(workout(1));
  answer = () => ({ ok: true, data: null });
  await uploads.upload(workout(2));
  expect(sent).toEqual([2, 1]);
});

test('what a deleted account has left unsent goes with it', async () => {
  const uploads = await open();
  await uploads.upload(workout(30));
  userData.value = { ...noUser, userId: 8 };
  await uploads.upload(workout(5));
  uploads.forget(7);
  answer = () => ({ ok: true, data: null });
  for (const userId of [7, 8]) {
    userData.value = { ...noUser, userId };
    await (await open()).sendUnsent();
  }
  expect(sent).toEqual([5]);
});

test('what the backend refuses is not sent again and keeps nothing from its turn', async () => {
  const uploads = await open();
  await uploads.upload(workout(1));
  await uploads.upload(workout(2));
  const asked: number[] = [];
  answer = ({ exerciseNumber }) => {
    asked.push(exerciseNumber);
    return exerciseNumber === 1 ? refusal : { ok: true, data: null };
  };
  await uploads.sendUnsent();
  await uploads.sendUnsent();
  expect(asked).toEqual([1, 2]);
});

test('a device may forget its workouts once all are taken; those that it brings again are skipped', async () => {
  const uploads = await open();
  answer = ({ exerciseNumber }) => (exerciseNumber === 2 ? connectionFailure() : { ok: true, data: null });
  expect(await uploads.uploadStored([workout(1), workout(2)])).toBe(false);
  answer = () => ({ ok: true, data: null });
  await uploads.sendUnsent();
  expect(await (await open()).uploadStored([workout(1), workout(2), workout(3)])).toBe(true);
  expect(sent).toEqual([1, 2, 3]);
});

test('hundreds of reports that come at once are noted together, the last one too', async () => {
  const uploads = await open();
  const write = vi.spyOn(disk, 'write');
  for (let count = 1; count <= 600; count++) {
    uploads.noteRunning('焰跃跳绳', { count, time: count, kcal: 5 }, count, workout(count));
  }
  await vi.waitFor(() => expect(write).toHaveBeenCalledTimes(2));
  answer = () => ({ ok: true, data: null });
  await (await open()).sendUnsent();
  expect(sent).toEqual([600]);
});

test('a workout that was just filed isn’t left to the next start, though a write is under way', async () => {
  const uploads = await open();
  const write = vi.spyOn(disk, 'write').mockReturnValue(new Promise(() => {}));
  uploads.noteRunning('焰跃跳绳', { count: 12, time: 12, kcal: 5 }, 12, workout(12));
  void uploads.upload(workout(12));
  expect(write.mock.calls.at(-1)).toEqual([{ running_workouts: expect.stringContaining('"rest":null') }]);
});

test('a workout under way whose person logs out is kept once, apart from the next one', async () => {
  const uploads = await open();
  const counted = { count: 0, time: 60, kcal: 5 };
  uploads.noteRunning('焰跃跳绳', counted, 0, workout(30));
  uploads.fileRunning('焰跃跳绳');
  uploads.fileRunning('焰跃跳绳');
  uploads.noteRunning('焰跃跳绳', counted, 0, workout(5));
  answer = () => ({ ok: true, data: null });
  await uploads.sendUnsent();
  expect(sent).toEqual([30]);
  await clock.advance(0); // The running one is on the disk.
  await (await open()).sendUnsent();
  expect(sent).toEqual([30, 5]);
});

test('what a busy backend turns away arrives later; what it never digests holds nobody up and is given up in the end', async () => {
  answer = () => busy;
  await (await open()).upload(workout(1));
  const uploads = await open();
  answer = ({ exerciseNumber }) => (exerciseNumber === 666 ? busy : { ok: true, data: null });
  expect(await uploads.uploadStored([workout(666), workout(2)])).toBe(false);
  expect(sent).toEqual([1, 2]);

  const tries = vi.fn(answer);
  answer = tries;
  for (let day = 1; day < 31; day++) {
    await clock.advance(dayMs);
    await (await open()).upload(workout(2 + day));
  }
  expect(tries.mock.calls.filter(([{ exerciseNumber }]) => exerciseNumber === 666).length).toBeLessThan(31);
  expect(await (await open()).uploadStored([workout(666)])).toBe(true); // The device may forget it.
});

test('nothing is lost while the backend is busy for weeks', async () => {
  answer = () => busy;
  for (let day = 1; day < 20; day++) {
    await (await open()).upload(workout(day));
    await (await open()).sendUnsent();
    await clock.advance(dayMs);
  }
  answer = () => ({ ok: true, data: null });
  await (await open()).sendUnsent();
  expect(sent).toHaveLength(19);
});
