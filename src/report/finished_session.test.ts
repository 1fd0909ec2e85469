import 'fake-indexeddb/auto';
import { afterEach, expect, test } from 'vitest';
import { locale } from '../l10n/translate';
import { FakeClock } from '../platform/fake/clock';
import { MemoryFiles } from '../platform/fake/memory_files';
import { webRecordBox } from '../platform/web/record_box';
import { demoLesson, recordDemoLesson } from './demo_session.fixture';
import { applyAiReply } from './rx_reply';
import { TrainingHistoryStore } from './training_history_store';
import { composeLocal, ensureDiagnosisFilled, fillDiagnosisFromFindingsIfMissing } from './training_rx_report';
import * as TrainingSettlement from './training_settlement';

afterEach(() => void (locale.value = 'zh-CN'));

const figures = {
  worstFrame: { tMs: 5000, score: 80 },
  matchPercent: 90,
  courseCode: 'KT001',
  actionGroups: ['侧平举', '深蹲', '开合跳', '侧平举', '深蹲', '开合跳'].map((name, index) => {
    return { setNo: index + 1, name, score: 80, problem: false, weakRegion: '肩部' };
  }),
};

test.each([
  ['zh-CN', '先放慢做准，熟了再提速', '左肩抬手的方向再跟视频对齐一下'],
  ['en', 'Slow down for accuracy first, then pick up speed', 'Left shoulder — lift in line with the demo'],
] as const)('a late answer of the AI costs a finished lesson nothing: %s', async (language, summary, advice) => {
  locale.value = language;
  const user = { userId: 1 };
  const startApp = async () => {
    const history = new TrainingHistoryStore(webRecordBox(language), new MemoryFiles(), new FakeClock(), user);
    await history.ready;
    return history;
  };

  const report = recordDemoLesson();
  const localSummary = report.summary;
  const session = { report, knowledgeBase: demoLesson, localSummary };
  const settlement = TrainingSettlement.build({
    report,
    actionSteps: demoLesson.reportActionSteps(),
    courseCode: 'KT001',
  });
  const rxReport = { ...ensureDiagnosisFilled(composeLocal(session), session), ...settlement, cloudId: 7 };
  const before = await startApp();
  const { id } = (await before.saveFromReport({ report, localSummary, rxReport, videoTitle: '热身' }))!;

  user.userId = 2; // Somebody else has started the app by the time the answer comes.
  const history = await startApp();
  const answer = 'Sure!\n```json\n{"summary":"Well done","diagnosis":"none","rx":[],"hotspots":[null]}\n``` Bye!';
  await history.change(id, (detail) => {
    const { aiSummary, report: rx } = applyAiReply(answer, detail.rxReport!, session, detail);
    return { aiSummary, rxReport: rx };
  });
  expect(history.listSessions()).toEqual([]);

  user.userId = 1;
  expect(history.listSessions()).toMatchObject([{ id, summaryPreview: 'Well done', scorePercent: 80 }]);
  const detail = history.getDetail(id)!;
  expect([detail.localSummary, detail.segments[0]!.advice]).toEqual([summary, advice]);
  const diagnosed = fillDiagnosisFromFindingsIfMissing(rxReport, session);
  expect(detail.rxReport).toEqual({ ...diagnosed, source: 'ai+local', summary: 'Well done' });
  expect(detail.rxReport).toMatchObject(figures);
  expect([...TrainingSettlement.axesOf(detail.rxReport).keys()]).toEqual([
    'stability',
    'strength',
    'flexibility',
    'rhythm',
    'symmetry',
  ]);
});
