import { expect, test, vi } from 'vitest';
import { connectionFailure, type Reply } from '../backend/reply';
import { FakeClock } from '../platform/fake/clock';
import { MemoryDisk } from '../platform/fake/memory_disk';
import type { JsonMap } from '../platform/json_fields';
import { StorageService } from '../platform/storage_service';
import { sessionFromReport } from '../pose/record/training_session_record';
import { recordDemoLesson } from './recorded_lesson.fixture';
import { type FinishedLesson, ReportUploads } from './report_uploads';

const lesson = (id: string): FinishedLesson => {
  const course = { courseCode: 'KT001', courseTitle: '热身', lessonId: 1, lessonTitle: '热身' };
  return { id, userId: 1, reportUuid: id, ...course };
};

test('a report whose turn comes when somebody else has signed in waits for its own person', async () => {
  const user = { userId: 1 };
  const report = recordDemoLesson();
  const find = async (id: string) => sessionFromReport({ id, report, localSummary: '', videoTitle: '' });
  const sent: string[] = [];
  const answers: ((reply: Reply<JsonMap>) => void)[] = [];
  const uploadTrainingReport = (body: object) => {
    sent.push((body as { reportUuid: string }).reportUuid);
    return new Promise<Reply<JsonMap>>((answer) => void answers.push(answer));
  };
  const storage = await StorageService.open(new MemoryDisk());
  const history = { find, change: async () => undefined };
  const uploads = new ReportUploads(history, { uploadTrainingReport }, storage, user, new FakeClock());

  const ends = [uploads.send(lesson('a')), uploads.send(lesson('b'))];
  await vi.waitUntil(() => answers.length === 1);
  user.userId = 2;
  answers[0]!(connectionFailure());
  await Promise.all(ends);
  await uploads.sendUnsent();
  expect(sent).toEqual(['a']);

  user.userId = 1;
  const done = uploads.sendUnsent();
  for (const number of [1, 2]) {
    await vi.waitUntil(() => answers[number]);
    answers[number]!({ ok: true, data: { id: number } });
  }
  await done;
  await uploads.sendUnsent();
  expect(sent).toEqual(['a', 'a', 'b']);
});

test('a report that can’t be read just now is sent later, one that was deleted is not', async () => {
  const find = vi.fn(async () => undefined).mockRejectedValueOnce(new Error('The database connection is closing'));
  const storage = await StorageService.open(new MemoryDisk());
  const uploadTrainingReport = vi.fn();
  const history = { find, change: async () => undefined };
  const uploads = new ReportUploads(history, { uploadTrainingReport }, storage, { userId: 1 }, new FakeClock());
  await uploads.send(lesson('a'));
  for (const _ of [1, 2]) await uploads.sendUnsent();
  expect([find.mock.calls.length, uploadTrainingReport.mock.calls.length]).toEqual([2, 0]);
});
