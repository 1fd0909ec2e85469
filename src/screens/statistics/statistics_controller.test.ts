import { expect, test, vi } from 'vitest';
import type { PullUpData } from '../../backend/history_net';
import type { Reply } from '../../backend/reply';
import { FakeClock } from '../../platform/fake/clock';
import { localDateTime } from '../../platform/local_time';
import { StatisticsController } from './statistics_controller';
import { bucketsOf, movedRange, timeRangeAround } from './statistics_periods';

process.env.TZ = 'America/New_York'; // Far from Greenwich, with summer time.

const at = (day: string) => new Date(`${day}T15:30`).getTime();

const row = (todayDate: string, exerciseNumber: number, exerciseTime = 60): PullUpData => ({
  todayDate,
  exerciseNumber,
  exerciseTime,
  burnCalories: 1.5,
});

test.each([
  ['week', '2026-03-01', 0, '2026-02-23', '2026-03-01', 7], // A Sunday
  ['week', '2026-03-02', 0, '2026-03-02', '2026-03-08', 7],
  ['week', '2026-03-09', -1, '2026-03-02', '2026-03-08', 7], // On its last day summer time begins,
  ['week', '2026-10-19', 1, '2026-10-26', '2026-11-01', 7], // and ends on this one's.
  ['month', '2026-08-31', 1, '2026-09-01', '2026-09-30', 30],
  ['month', '2026-03-31', -1, '2026-02-01', '2026-02-28', 28],
  ['month', '2028-02-29', 0, '2028-02-01', '2028-02-29', 29],
  ['year', '2028-02-29', -1, '2027-01-01', '2027-12-31', 12],
  ['total', '2026-12-31', 0, '2020-01-01', '2026-12-31', 7],
  ['total', '2026-12-31', 1, '2020-01-01', '2026-12-31', 7],
] as const)('%s around %s, %i later', (type, day, later, start, end, buckets) => {
  const range = movedRange(type, timeRangeAround(type, at(day)), later);
  expect(range.map(localDateTime)).toEqual([`${start} 00:00:00`, `${end} 23:59:59`]);
  expect(bucketsOf(type, range, [], row('', 0))).toHaveLength(buckets);
});

test('a day shows its first row, months and years all of theirs that have a readable date', () => {
  const rows = [
    row('2026-03-01', 10),
    row('2026-03-01', 5),
    row('2026-03-31', 1),
    row('2025-12-31', 3),
    row('soon', 9),
  ];
  const counts = (type: 'month' | 'year' | 'total') =>
    bucketsOf(type, timeRangeAround(type, at('2026-03-15')), rows, { ...row('', 0), burnCalories: 0 })
      .filter(({ exerciseNumber }) => exerciseNumber > 0)
      .map(({ todayDate, exerciseNumber, burnCalories }) => [todayDate, exerciseNumber, burnCalories]);
  expect([counts('month'), counts('year'), counts('total')]).toEqual([
    [
      ['2026-03-01', 10, 1.5],
      ['2026-03-31', 1, 1.5],
    ],
    [['2026-03', 16, 4.5]],
    [
      ['2025年', 3, 1.5],
      ['2026年', 16, 4.5],
    ],
  ]);
});

function open(deviceType = '单杠') {
  const answers: ((reply: Reply<PullUpData[] | null>) => Promise<void>)[] = [];
  const queryPushUps = vi.fn(
    () =>
      new Promise<Reply<PullUpData[] | null>>((resolve) =>
        answers.push(async (reply) => {
          resolve(reply);
          await new Promise((done) => setTimeout(done));
        }),
      ),
  );
  const track = { trackBegin: vi.fn(), trackEnd: vi.fn() };
  const navigator = { push: vi.fn() };
  const clock = new FakeClock(at('2026-03-04'));
  const page = new StatisticsController(deviceType, { queryPushUps }, track, navigator, clock);
  page.onInit();
  const shown = () => [page.currentIndex.value, page.timeStr.value, page.convertList.value.length];
  return { page, answers, queryPushUps, shown, navigator };
}

const failure = (why: 'refused' | 'offline') => ({ ok: false, why, message: '', code: 1 }) as const;

test('tab, period and bars change together, to the newest choice', async () => {
  const { page, answers, queryPushUps, shown, navigator } = open();
  await answers[0]!({ ok: true, data: [row('2026-03-03', 8), row('2026-03-03', 2)] });
  expect(shown()).toEqual([0, '2026-03-02 ~ 2026-03-08', 7]);
  void page.toRank();
  expect(navigator.push).toHaveBeenCalledWith('/rank', { deviceType: '单杠' });

  page.swichTab(1);
  page.previous();
  page.previous();
  expect(queryPushUps).toHaveBeenLastCalledWith({
    deviceType: '单杠',
    startDate: '2026-01-01',
    endDate: '2026-01-31',
  });
  await answers[1]!({ ok: true, data: [row('2026-03-03', 8)] });
  expect([shown(), page.period.isBusy.value]).toEqual([[0, '2026-03-02 ~ 2026-03-08', 7], true]);
  await answers[3]!({ ok: true, data: [] });
  await answers[2]!({ ok: true, data: [row('2026-02-03', 8)] });
  expect([shown(), page.period.isBusy.value]).toEqual([[1, '2026-01-01 ~ 2026-01-31', 31], false]);
  expect(page.filterDatas.value).toEqual([]);
});

test('a lost connection leaves the chart, a refusal empties it', async () => {
  const { page, answers, shown } = open('筋膜枪');
  await answers[0]!({ ok: true, data: [row('2026-03-03', 0, 330)] });
  page.next();
  await answers[1]!(failure('offline'));
  expect([shown()[1], page.totalExerciseTime.value, page.filterDatas.value.length]).toEqual([
    '2026-03-02 ~ 2026-03-08',
    330,
    1,
  ]);
  page.swichTab(1);
  await answers[2]!(failure('offline'));
  page.next();
  await answers[3]!(failure('refused'));
  expect([shown()[1], page.totalExerciseTime.value]).toEqual(['2026-03-09 ~ 2026-03-15', 0]);
});
