import { expect, test, vi } from 'vitest';
import { connectionFailure, serverFailure, type Reply } from '../backend/reply';
import { FakeClock } from '../platform/fake/clock';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { StorageService } from '../platform/storage_service';
import { WeighingUploads } from './weighing_uploads';

const refusal: Reply<unknown> = { ok: false, why: 'refused', message: '错误', code: 1 };
const busy: Reply<unknown> = { ...refusal, message: '系统繁忙', code: 500 };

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
  const queryBodyWeight = async () => ({ ok: true, data: null }) as const;
  const net = { addBodyWeight, queryBodyWeight };
  const open = async () => new WeighingUploads(net, await StorageService.open(disk), user, new FakeClock());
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

test('a weighing whose answer was lost counts once, one that was lost itself is sent again', async () => {
  const clock = new FakeClock();
  const weights = [{ bodyWeight: '70.4', adc: 520, weighingDate: clock.now() - 86_400_000 }];
  const lost = new Set<'answer' | 'request'>();
  const net = {
    async addBodyWeight({ bodyWeight, adc }: { bodyWeight: number; adc: number }): Promise<Reply<unknown>> {
      if (!lost.has('request')) weights.unshift({ bodyWeight: String(bodyWeight), adc, weighingDate: clock.now() });
      return lost.size > 0 ? connectionFailure() : { ok: true, data: null };
    },
    queryBodyWeight: async (): Promise<Reply<typeof weights>> => ({ ok: true, data: weights }),
  };
  const user = { userId: 7, saveCurrentWeight: vi.fn() };
  const uploads = new WeighingUploads(net, await StorageService.open(new MemoryDisk()), user, clock);
  for (const what of ['answer', 'request'] as const) {
    lost.add(what);
    await uploads.upload({ userId: 7, bodyWeight: what === 'answer' ? 69.9 : 70.4, adc: 520 });
    lost.clear();
    await uploads.sendUnsent();
  }
  expect(weights.map(({ bodyWeight }) => bodyWeight)).toEqual(['70.4', '69.9', '70.4']);
  expect(user.saveCurrentWeight.mock.calls).toEqual([[69.9], [70.4]]);

  lost.add('request');
  await uploads.upload({ userId: 7, bodyWeight: 71.2, adc: 520 });
  lost.clear();
  net.queryBodyWeight = async () => refusal; // Of the list, not of the weighing
  await uploads.sendUnsent();
  expect(weights[0]!.bodyWeight).toBe('71.2');

  lost.add('answer');
  await uploads.upload({ userId: 7, bodyWeight: 71.4, adc: 520 });
  lost.clear();
  for (const trouble of [serverFailure(503, ''), busy]) {
    net.queryBodyWeight = async () => trouble as Reply<typeof weights>; // It will say later.
    await uploads.sendUnsent();
  }
  expect(weights.map(({ bodyWeight }) => bodyWeight).slice(0, 2)).toEqual(['71.4', '71.2']);
});

/** A backend that is busy whenever `isBusy` says so, and what it has taken. */
async function busyAtTimes(isBusy: (bodyWeight: number) => boolean) {
  const clock = new FakeClock();
  const taken: number[] = [];
  const net = {
    addBodyWeight: async ({ bodyWeight }: { bodyWeight: number }): Promise<Reply<unknown>> => {
      if (isBusy(bodyWeight)) return busy;
      taken.push(bodyWeight);
      return { ok: true, data: null };
    },
    queryBodyWeight: async () => ({ ok: true, data: null }) as const,
  };
  const user = { userId: 7, saveCurrentWeight: vi.fn() };
  const uploads = new WeighingUploads(net, await StorageService.open(new MemoryDisk()), user, clock);
  const weigh = (bodyWeight: number) => uploads.upload({ userId: 7, bodyWeight, adc: 520 });
  return { clock, taken, uploads, weigh };
}

test('a busy backend gets the weighings in their order later; one that it can’t digest stops the others for a day at most', async () => {
  let isBusy = true;
  const { clock, taken, uploads, weigh } = await busyAtTimes((bodyWeight) => isBusy || bodyWeight === 666);
  for (const weight of [71, 70, 666, 69]) await weigh(weight);
  isBusy = false;
  await uploads.sendUnsent();
  expect(taken).toEqual([71, 70]);

  await clock.advance(86_400_000);
  isBusy = true;
  await weigh(68); // Nothing is given up while the backend takes nothing at all.
  isBusy = false;
  await uploads.sendUnsent();
  await uploads.sendUnsent();
  expect(taken).toEqual([71, 70, 69, 68]);
});

test('no weighing is lost for a single fault after days on which the backend took nothing', async () => {
  let faults = Infinity;
  const { clock, taken, uploads, weigh } = await busyAtTimes(() => faults-- > 0);
  for (const weight of [71, 70, 69]) {
    await weigh(weight);
    await clock.advance(86_400_000);
  }
  faults = 1;
  await uploads.sendUnsent();
  expect(taken).toEqual([71, 70, 69]);
});
