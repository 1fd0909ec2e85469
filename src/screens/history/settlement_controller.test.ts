import { signal } from '@preact/signals';
import { expect, test } from 'vitest';
import * as z from 'zod/mini';
import { rxTrainingReportItem } from '../../backend/redeem_reports';
import type { Reply } from '../../backend/reply';
import { FakeClock } from '../../platform/fake/clock';
import { localDateTime } from '../../platform/local_time';
import type { TrainingSessionDetail } from '../../pose/record/training_session_record';
import { toListItem } from '../../pose/record/training_session_view';
import type { TrainingSessionCard } from '../../report/training_history_store';
import { finishedSession } from './finished_session.fixture';
import { type SettlementArguments, SettlementController } from './settlement_controller';

const clock = new FakeClock();
const start = clock.now();
const minute = 60_000;

const lesson = { courseCode: 'KT001', lessonId: 101 };
const detail: TrainingSessionDetail = {
  ...finishedSession,
  id: 'now',
  startedAt: start,
  durationSec: 60,
  rxReport: { ...lesson, axes: [{ key: 'rhythm', score: 80 }], cloudId: 7 },
};

/** An older training, so many minutes before the one that is shown. */
const card = (minutesBefore: number, rhythm?: number, more: Partial<TrainingSessionCard> = {}) => ({
  ...toListItem(detail),
  ...lesson,
  id: `${minutesBefore} before`,
  startedAt: start - minutesBefore * minute,
  axes: new Map(rhythm === undefined ? [] : [['rhythm', rhythm]]),
  ...more,
});

const report = (id: number, secondsBefore: number, lessonId = 101) => {
  const startedAt = localDateTime(start - secondsBefore * 1000);
  const rxReportJson = JSON.stringify({ axes: [{ key: 'rhythm', score: id }] });
  return z.parse(rxTrainingReportItem, {
    id,
    courseCode: 'KT001',
    lessonId,
    startedAt,
    durationSec: 600,
    rxReportJson,
  });
};

async function open({
  cards = [] as TrainingSessionCard[],
  reports = undefined as ReturnType<typeof report>[] | undefined,
  given = { id: 'now' } as SettlementArguments,
}) {
  const stored = signal<TrainingSessionDetail | undefined>(detail);
  const history = {
    ready: Promise.resolve(),
    listSessions: () => cards,
    load: async (id: string) => (id === 'now' ? stored.value : undefined),
    getDetail: () => stored.value,
  };
  const offline = { ok: false, why: 'offline', message: '', code: -1 } as const;
  const answer = <T>(data: T | undefined): Reply<T> => (data ? { ok: true, data } : offline);
  const settlement = new SettlementController(
    given,
    history,
    { all: signal(undefined), load: async () => answer(reports) },
    { trainingReportDetail: async (id) => answer(reports?.find((one) => one.id === id)) },
    clock,
  );
  await settlement.onInit();
  const data = settlement.data.value;
  return { settlement, stored, lastTime: data?.kind === 'training' ? data.prevAxes.get('rhythm') : undefined };
}

test.each([
  ['the newest one before', { cards: [card(-5, 99), card(0.01, 70), card(9, 60)] }, 70],
  ['passing over one without axes', { cards: [card(1), card(9, 60)] }, 60],
  ['not another lesson', { cards: [card(1, 70, { lessonId: 102 })] }, undefined],
  [
    'in the classroom, but not the copy of this very one',
    { reports: [report(1, 3), report(2, 9, 102), report(3, 60)] },
    3,
  ],
  ['on the phone first', { cards: [card(9, 60)], reports: [report(3, 60)] }, 60],
])('a training is compared with the last one of its lesson: %s', async (_, known, expected) => {
  expect((await open(known)).lastTime).toBe(expected);
});

test('the longer list tells how diligent somebody is', async () => {
  const cards = [card(0), card(1)];
  const reports = [report(1, 60), report(2, 86_400), report(3, 2 * 86_400)];
  const counts = [{ cards }, { cards, reports }, { cards, reports: reports.slice(1) }].map(async (known) => {
    const { settlement } = await open(known);
    const { streakDays, sessionCount, totalMinutes } = settlement.checkinStats.value!;
    return [streakDays, sessionCount, totalMinutes];
  });
  expect(await Promise.all(counts)).toEqual([
    [1, 2, 2],
    [3, 3, 30],
    [1, 2, 2],
  ]);
});

test('what is stored later shows by itself, and a deleted record stays as it was', async () => {
  const { settlement, stored } = await open({});
  stored.value = { ...detail, aiSummary: '很好' };
  expect(settlement.data.value).toMatchObject({ summary: '很好' });
  stored.value = undefined;
  expect(settlement.data.value).toMatchObject({ summary: '不错' });
});

test('the report is found in the classroom by what is known of it', async () => {
  const ofCloud = { ...detail, id: 'rx-12' };
  const opened = [{ id: 'now' }, { id: 'now', cloudId: 9 }, { detail: ofCloud }, { id: 'gone' }].map(async (given) => {
    const { settlement } = await open({ given });
    return [settlement.state.value, settlement.cloudId.value];
  });
  expect(await Promise.all(opened)).toEqual([
    ['shown', 7],
    ['shown', 9],
    ['shown', 12],
    ['missing', undefined],
  ]);
});
