import 'fake-indexeddb/auto';
import { effect } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import { FakeClock } from '../platform/fake/clock';
import { MemoryFiles } from '../platform/fake/memory_files';
import { webRecordBox } from '../platform/web/record_box';
import { trainingAnalysisReport, trainingAnalysisSegment } from '../pose/record/training_analysis';
import { goodSample } from '../pose/record/training_sample.fixture';
import { TrainingHistoryStore } from './training_history_store';

const day = 86_400_000;

/** A finished session of some day in 1970. */
function finished(onDay: number, more: { snapshot?: Blob; rxReport?: Record<string, unknown> } = {}) {
  const times = { startedAt: onDay * day, endedAt: onDay * day + 8000, startVideoMs: 0, endVideoMs: 8000 };
  const samples = [goodSample];
  const segments = [trainingAnalysisSegment({ ...times, samples, jointSums: [], suggestions: [], advice: 'slower' })];
  const report = trainingAnalysisReport({ ...times, samples, segments, summary: '' });
  return { report, localSummary: 'fine', videoTitle: `day ${onDay}`, ...more };
}

/** The phone, on which the app can be started again and again. */
function phone(name: string) {
  const files = new MemoryFiles();
  const user = { userId: 1 as number | null };
  const start = async () => {
    const history = new TrainingHistoryStore(webRecordBox(name), files, new FakeClock(), user);
    await history.ready;
    return history;
  };
  return { files, user, start };
}

test('the last training of a lesson is found without reading any whole, once the list is there', async () => {
  const { start } = phone('cards');
  const axes = [
    { key: 'rhythm', score: 72.6 },
    { key: 'symmetry', score: 'high' },
  ];
  const rxReport = { courseCode: 'KT001', lessonId: 101, axes };
  await (await start()).saveFromReport(finished(1, { rxReport }));

  const later = new TrainingHistoryStore(webRecordBox('cards'), new MemoryFiles(), new FakeClock(), { userId: 1 });
  expect(later.listSessions()).toEqual([]);
  await later.ready;
  const [card] = later.listSessions();
  expect(card).toMatchObject({ courseCode: 'KT001', lessonId: 101, axes: new Map([['rhythm', 73]]) });
  expect(later.getDetail(card!.id)).toBeUndefined();
});

test('the newest fifty sessions of each person stay, with their pictures', async () => {
  const { files, user, start } = phone('fifty');
  const history = await start();
  const snapshot = new Blob(['picture']);
  for (const userId of [2, null]) {
    user.userId = userId;
    await history.saveFromReport(finished(0));
  }
  user.userId = 1;
  const days = Array.from({ length: 52 }, (_, index) => ((index * 7) % 52) + 1);
  for (const one of days) await history.saveFromReport(finished(one, { snapshot }));

  const later = await start();
  const titles = later.listSessions().map((session) => session.videoTitle);
  expect(titles).toEqual([...Array.from({ length: 50 }, (_, index) => `day ${52 - index}`), 'day 0']);
  expect(files.content.size).toBe(50);

  const { id, snapshotPath } = later.listSessions()[0]!;
  expect(await later.resolveSnapshotPath(snapshotPath)).toBe(`training_snaps/${id}.jpg`);
  await later.delete(id);
  expect(await later.resolveSnapshotPath(snapshotPath)).toBeUndefined();
  expect((await start()).listSessions()).toHaveLength(49 + 1);
  user.userId = 2;
  expect(later.listSessions()).toHaveLength(2);
});

test('what the classroom still waits for stays until it is sent', async () => {
  const history = await phone('unsent').start();
  const unsent = new Set<string>();
  history.isUnsent = (id) => unsent.has(id);
  for (let one = 1; one <= 60; one++) unsent.add((await history.saveFromReport(finished(one)))!.id);
  expect(history.listSessions()).toHaveLength(60);
  unsent.clear();
  await history.saveFromReport(finished(61));
  expect(history.listSessions()).toHaveLength(50);
});

test('a session changed from two sides, and from a second tab, keeps all changes', async () => {
  const { start } = phone('two sides');
  const history = await start();
  const { id } = (await history.saveFromReport(finished(1, { rxReport: { axes: [1], source: 'local' } })))!;
  const otherTab = await start();
  await Promise.all([
    history.change(id, () => ({ aiSummary: 'well done', rxReport: { source: 'ai' } })),
    history.change(id, ({ rxReport }) => ({ rxReport: { ...rxReport, cloudId: 7 } })),
    otherTab.change(id, () => ({
      segmentAiAdvice: new Map([
        [0, 'deeper'],
        [9, 'nobody'],
      ]),
    })),
    history.change(id, () => ({ localSummary: 'better' })),
  ]);

  const later = await start();
  expect(later.getDetail(id)).toBeUndefined();
  expect(await later.load(id)).toMatchObject({
    aiSummary: 'well done',
    localSummary: 'better',
    rxReport: { source: 'ai', axes: [1], cloudId: 7 },
    segments: [{ advice: 'slower', aiAdvice: 'deeper' }],
  });
  expect(later.getDetail(id)?.videoTitle).toBe('day 1');
  expect(await later.change('gone', () => ({ aiSummary: 'x' }))).toBeUndefined();
});

test('a database that fails for a moment hides no session and loses no change', async () => {
  const { start } = phone('moment');
  const { id } = (await (await start()).saveFromReport(finished(1)))!;
  const fail = () => {
    throw new DOMException('The database connection is closing', 'InvalidStateError');
  };
  for (const step of ['getAll', 'put'] as const) {
    vi.spyOn(IDBObjectStore.prototype, step).mockImplementationOnce(fail);
  }
  const later = await start();
  expect(later.listSessions()).toHaveLength(1);
  await later.change(id, () => ({ aiSummary: 'well done' }));
  vi.restoreAllMocks();
  expect(await (await start()).load(id)).toMatchObject({ aiSummary: 'well done' });
});

test('views see every change at once', async () => {
  const history = await phone('views').start();
  const seen: unknown[] = [];
  effect(() => {
    const [first] = history.listSessions();
    seen.push(first && [first.summaryPreview, history.getDetail(first.id)?.aiSummary]);
  });
  const { id } = (await history.saveFromReport(finished(1)))!;
  await history.change(id, () => ({ aiSummary: 'well done' }));
  await history.delete(id);
  expect(seen).toContainEqual(['fine', undefined]);
  expect(seen.slice(-2)).toEqual([['well done', 'well done'], undefined]);
});

test('the next person on the phone sees only their own sessions and those of nobody', async () => {
  const { user, start } = phone('users');
  const history = await start();
  for (const [index, userId] of [1, 2, null].entries()) {
    user.userId = userId;
    await history.saveFromReport(finished(index));
  }
  user.userId = 2;
  const { id } = history.listSessions()[1]!;
  user.userId = 1;
  await history.change(id, () => ({ aiSummary: 'an answer that came after the other one had signed out' }));
  const later = await start();
  const titles = [1, 2, null].map((userId) => {
    user.userId = userId;
    return later.listSessions().map((session) => session.videoTitle);
  });
  expect(titles).toEqual([['day 2', 'day 0'], ['day 2', 'day 1'], ['day 2']]);

  await later.deleteAllOf(1); // With their account.
  expect((await start()).listSessions()).toHaveLength(1);
  user.userId = 2;
  expect(later.listSessions()).toHaveLength(2);
});

test('a report that is deleted in the classroom takes its own training along, also one of an earlier version', async () => {
  const { files, user, start } = phone('reports');
  const history = await start();
  const keep = (cloudId: number, reportUuid: string) =>
    history.saveFromReport(finished(cloudId, { snapshot: new Blob(['x']), rxReport: { cloudId, reportUuid } }));
  await keep(9, 'c');
  await keep(8, 'b');
  await history.saveFromReport(finished(7));
  const { id } = (await keep(6, 'a'))!;
  user.userId = 2;
  await keep(9, 'c');
  user.userId = 1;
  await webRecordBox('reports').change(id, (record) => {
    return { record, card: { id, startedAt: 6 * day, userId: 1, hasComparableData: true } };
  });

  const later = await start();
  expect(later.listSessions().map(({ cloudId }) => cloudId)).toEqual([9, 8, undefined, 6]);
  await later.deleteReport({ id: 9, reportUuid: 'c' });
  await later.deleteReport({ id: 8, reportUuid: 'another one, of a backend that counts anew' });
  await later.deleteReport({ id: 6, reportUuid: '' });
  const left = await start();
  expect(left.listSessions().map(({ videoTitle }) => videoTitle)).toEqual(['day 8', 'day 7']);
  user.userId = 2;
  expect([left.listSessions().length, files.content.size]).toEqual([1, 2]);
});

test('empty sessions are not kept', async () => {
  const { start } = phone('empty');
  const history = await start();
  const nothing = trainingAnalysisReport({ startedAt: 0, endedAt: 1, samples: [], segments: [], summary: '' });
  const still = trainingAnalysisReport({
    ...nothing,
    samples: [{ ...goodSample, similarityScore: 0, userMotion: 0 }],
  });
  const match = { localSummary: '', rxReport: { mode: 'pk' }, scorePercent: 0, videoTitle: '' };
  expect(await history.saveFromReport({ ...finished(1), report: nothing })).toBeUndefined();
  expect(await history.saveFromReport({ ...finished(1), report: still })).toBeUndefined();
  expect(await history.saveFromPkSummary(match)).toBeUndefined();

  // A match that nobody won can be looked at until the app ends.
  const { id } = (await history.saveFromPkSummary({ ...match, localSummary: 'nobody moved' }))!;
  expect([history.getDetail(id)?.localSummary, history.listSessions()]).toEqual(['nobody moved', []]);
  expect(await (await start()).load(id)).toBeUndefined();
});

test('a full disk costs the picture, or the record, but nothing that was there', async () => {
  const { files, start } = phone('full');
  const history = await start();
  const snapshot = new Blob(['picture']);
  const full = new DOMException('full', 'QuotaExceededError');
  vi.spyOn(console, 'error').mockReturnValue();

  vi.spyOn(files, 'write').mockRejectedValueOnce(full);
  expect(await history.saveFromReport(finished(1, { snapshot }))).toMatchObject({ snapshotPath: undefined });

  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw full;
  });
  const { id } = history.listSessions()[0]!;
  expect(await history.saveFromReport(finished(2, { snapshot }))).toBeUndefined();
  expect(await history.change(id, () => ({ aiSummary: 'x' }))).toBeUndefined();
  put.mockRestore();
  expect(files.content.size).toBe(0);
  expect(await history.change(id, () => ({}))).toMatchObject({ localSummary: 'fine', aiSummary: undefined });
});

test('a path from outside leads nowhere', async () => {
  const { files, start } = phone('paths');
  const history = await start();
  await files.write('courses/intro.mp4', new Blob(['x']));
  const { id } = (await history.saveFromReport(finished(1)))!;
  await history.change(id, () => ({ snapshotPath: 'courses/intro.mp4' }));
  expect(await history.resolveSnapshotPath('courses/intro.mp4')).toBeUndefined();
  await history.delete(id);
  expect(files.content.size).toBe(1);
});
