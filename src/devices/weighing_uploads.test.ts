import { expect, test, vi } from 'vitest';
import { connectionFailure, type Reply } from '../backend/reply';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { StorageService } from '../platform/storage_service';
import { WeighingUploads } from './weighing_uploads';

const refusal: Reply<unknown> = { ok: false, why: 'refused', message: '错误', code: 500 };

test('weighings without a connection wait for their person, also over a restart, and arrive in their order', async () => {
  const disk = new MemoryDisk();
  const user = { userId: 7, saveCurrentWeight: vi.fn() };
  const taken: number[] = [];
  let isReachable = false;
  const addBodyWeight = async ({ bodyWeight }: { bodyWeight: number }): Promise<Reply<unknown>> => {
    if (!isReachable) return connectionFailure();
    if (bodyWeight > 300) return refusal;
    taken.push(bodyWeight);
    return { ok: true, data: null };
  };
  const open = async () => new WeighingUploads({ addBodyWeight }, await StorageService.open(disk), user);
  const weigh = (uploads: WeighingUploads, bodyWeight: number) => uploads.upload({ userId: 7, bodyWeight, adc: 520 });

  const uploads = await open();
  await weigh(uploads, 70.4);
  await weigh(uploads, 999);
  expect(user.saveCurrentWeight).not.toHaveBeenCalled();

  const later = await open();
  isReachable = true;
  user.userId = 8;
  await later.sendUnsent();
  expect(taken).toEqual([]);
  user.userId = 7;
  await Promise.all([later.sendUnsent(), weigh(later, 69.9), later.sendUnsent()]);
  expect([taken, user.saveCurrentWeight.mock.calls]).toEqual([
    [70.4, 69.9],
    [[70.4], [69.9]],
  ]);
  await (await open()).sendUnsent();
  expect(taken).toHaveLength(2);
});
