import 'fake-indexeddb/auto';
import { expect, test, vi } from 'vitest';
import { FakeClock } from '../../platform/fake/clock';
import { FakeHistory } from '../../platform/fake/history';
import { MemoryFiles } from '../../platform/fake/memory_files';
import type { JsonMap } from '../../platform/json_fields';
import { Navigator } from '../../platform/navigator';
import { webRecordBox } from '../../platform/web/record_box';
import { demoLesson, recordDemoLesson } from '../../report/demo_session.fixture';
import { TrainingHistoryStore } from '../../report/training_history_store';
import { TrainingHistoryDetailController } from './training_history_detail_controller';

const report = recordDemoLesson();
const minute = 60_000;
const waiting = { prescriptionPending: true, diagnosis: [], doctorAdvice: '' };

/** Opens a training that ended just now. The course's knowledge base arrives when `arrive` is called. */
async function open(name: string, rxReport?: JsonMap) {
  const clock = new FakeClock(report.endedAt);
  const history = new TrainingHistoryStore(webRecordBox(name), new MemoryFiles(), clock, { userId: 1 });
  const { id } = (await history.saveFromReport({ report, localSummary: '不错', videoTitle: '热身', rxReport }))!;
  let arrive = () => {};
  const isThere = new Promise<void>((resolve) => (arrive = resolve));
  const knowledge = {
    loadByKbId: () => isThere.then(() => undefined),
    load: async (courseId?: string) => (courseId === demoLesson.courseId ? demoLesson : undefined),
  };
  const training = new TrainingHistoryDetailController(id, history, knowledge, new Navigator(new FakeHistory()), clock);
  await training.onInit();
  const stored = () => history.getDetail(id)?.rxReport;
  return { training, history, id, arrive, clock, stored };
}

test('a report gains what it lacks, and keeps what it has', async () => {
  const given = { courseId: demoLesson.courseId, cloudId: 7, doctorAdvice: '慢一点', diagnosis: [] };
  const { training, arrive, stored } = await open('gains', given);
  expect(training.rxReport.value).toEqual(given);
  arrive();
  const completed = { ...given, kbId: demoLesson.kbId, diagnosis: [{ name: '整体姿态尚可' }] };
  await vi.waitFor(() => expect(stored()).toMatchObject(completed));
  expect(training.rxReport.value).toMatchObject(completed);
});

test('an answer of the AI that arrives meanwhile wins', async () => {
  const { history, id, arrive, stored } = await open('overtaken', { courseId: demoLesson.courseId, diagnosis: [] });
  const answer = { diagnosis: [{ name: '圆肩', level: 'low' }], doctorAdvice: '多休息' };
  await history.change(id, ({ rxReport }) => ({ rxReport: { ...rxReport, ...answer } }));
  arrive();
  await new Promise((resolve) => setTimeout(resolve, 50)); // Long enough to write what must not be written.
  expect(stored()).toEqual({ courseId: demoLesson.courseId, ...answer });
});

test('a training without a report gets one', async () => {
  const { stored } = await open('none');
  await vi.waitFor(() => expect(stored()).toMatchObject({ source: 'local_from_detail', scorePercent: 80 }));
});

test('nobody waits longer for the AI than it may take, and nothing goes on without the page', async () => {
  const { training, arrive, clock, stored } = await open('pending', waiting);
  arrive();
  await clock.advance(4 * minute);
  expect(training.rxReport.value).toMatchObject({ prescriptionPending: true });
  await clock.advance(2 * minute);
  expect(training.rxReport.value).toMatchObject({ prescriptionPending: false });
  expect(stored()).toEqual(waiting);

  const left = await open('left', waiting);
  left.arrive();
  await left.clock.advance(0);
  expect(left.clock.pending).toBe(1);
  left.training.onClose();
  await left.clock.advance(0);
  expect(left.clock.pending).toBe(0);
});

test('a training that is deleted while it is shown stays on the page', async () => {
  const { training, history, id } = await open('deleted');
  await history.delete(id);
  expect(training.detail.value).toMatchObject({ id, videoTitle: '热身' });
});
