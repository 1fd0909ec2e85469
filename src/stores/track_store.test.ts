import { beforeEach, expect, test } from 'vitest';
import type { CustomTrackEvent, TrackNet } from '../backend/track_net';
import { FakeClock } from '../platform/fake/clock';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { StorageService } from '../platform/storage_service';
import { TrackStore } from './track_store';

const sent: (readonly CustomTrackEvent[])[] = [];
const net = {
  addTrackList: async (events: readonly CustomTrackEvent[]) => void sent.push(events),
} as unknown as TrackNet;
const noon = new Date(2025, 2, 1, 12).getTime();

let disk: MemoryDisk;
let clock: FakeClock;
let track: TrackStore;
let logOut: () => void;
const user = { onLogout: (listener: () => void) => ((logOut = listener), () => {}) };
const stored = () => JSON.parse(String(disk.written.get('REPORT_EVENT'))) as CustomTrackEvent[];

beforeEach(async () => {
  sent.length = 0;
  disk = new MemoryDisk();
  clock = new FakeClock(noon);
  track = new TrackStore(await StorageService.open(disk), net, clock, user);
});

test('events wait on the phone, also over a restart, until there are six', async () => {
  for (const name of 'abcde') track.trackEvent(name);
  expect(stored().map(({ name }) => name)).toEqual([...'abcde']);

  track = new TrackStore(await StorageService.open(disk), net, clock, user);
  track.setUserId(7);
  track.trackEvent('f');
  expect(sent.map((events) => events.map(({ name }) => name).join(''))).toEqual(['启动', 'abcdef']);
  expect(sent[1]![5]).toEqual({
    id: 0,
    userId: 7,
    name: 'f',
    createTime: '2025-03-01 12:00:00',
    duration: 0,
    data: '',
    type: 'nomal',
    osType: 'android',
  });
  expect(stored()).toEqual([]);
});

test('a page counts from its latest opening', async () => {
  track.trackEnd('never opened');
  track.trackBegin('page');
  await clock.advance(5000);
  track.trackBegin('page');
  await clock.advance(90_000);
  track.trackEnd('page');
  await clock.advance(30_000);
  track.trackEnd('page');
  expect(stored().map(({ type, duration, createTime }) => [type, duration, createTime])).toEqual([
    ['duration', 90, '2025-03-01 12:01:35'],
    ['duration', 120, '2025-03-01 12:02:05'],
  ]);
});

test('nothing of one person is told in the name of the next, and without anyone nothing at all', () => {
  track.setUserId(7);
  track.trackEvent('of 7');
  logOut();
  for (const name of 'abcdef') track.trackEvent(name);
  expect(sent).toHaveLength(1);
  expect(stored()).toEqual([]);
});
