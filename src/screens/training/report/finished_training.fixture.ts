import 'fake-indexeddb/auto';
import type { Reply } from '../../../backend/reply';
import type { FakeClock } from '../../../platform/fake/clock';
import { MemoryDisk } from '../../../platform/fake/memory_disk';
import { MemoryFiles } from '../../../platform/fake/memory_files';
import type { JsonMap } from '../../../platform/json_fields';
import { StorageService } from '../../../platform/storage_service';
import { webRecordBox } from '../../../platform/web/record_box';
import type { PkSessionSummary } from '../../../pose/record/pk_session_summary';
import { demoLesson, recordDemoLesson } from '../../../report/demo_session.fixture';
import { ReportUploads } from '../../../report/report_uploads';
import { TrainingHistoryStore } from '../../../report/training_history_store';
import { readLesson } from '../lesson';
import { SessionArchive } from './session_archive';

const given = { title: '全身热身', courseCode: 'KT001', courseTitle: '居家燃脂入门', lessonId: 101, lessonKcal: 61 };

export const training = { report: recordDemoLesson(), match: undefined, followedShare: 0.5 };

const players = [0.62, 0.71].map((score, slot) => {
  return { slot, label: `P${slot + 1}`, color: '#ff8b51', score, roundWins: 3, inFrame: true };
});
const match: PkSessionSummary = { players, rounds: [], totalRounds: 6, overallScorePercent: 67, playerCount: 2 };
export const twoPlayers = { ...training, match };

/** A phone's history, and the classroom, which answers each upload when the test does. */
export async function phoneAndClassroom(clock: FakeClock) {
  const files = new MemoryFiles();
  const user = { userId: 1 };
  const history = new TrainingHistoryStore(webRecordBox(crypto.randomUUID()), files, clock, user);
  const uploads: { body: JsonMap; answer: (reply: Reply<JsonMap>) => void }[] = [];
  const net = {
    uploadTrainingReport: (body: object) =>
      new Promise<Reply<JsonMap>>((answer) => void uploads.push({ body: body as JsonMap, answer })),
  };
  const storage = await StorageService.open(new MemoryDisk());
  const reports = new ReportUploads(history, net, storage, user, clock);
  const photograph = async () => new Blob(['picture']);
  const newArchive = (lesson = given as Parameters<typeof readLesson>[0], takeSnapshot = photograph) =>
    new SessionArchive(
      { lesson: readLesson(lesson), history, uploads: reports, takeSnapshot, user, clock },
      () => demoLesson,
    );
  return { files, user, history, reports, uploads, newArchive };
}
