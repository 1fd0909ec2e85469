import '../../src/app/run';
import { services } from '../../src/app/services';
import type { PkSessionSummary } from '../../src/pose/record/pk_session_summary';
import * as PkTrainingReport from '../../src/report/pk_training_report';
import { recordDemoLesson } from '../../src/report/recorded_lesson.fixture';
import { rxQuestion } from '../../src/report/rx_question';
import { applyAiReply } from '../../src/report/rx_reply';
import { composeLocal } from '../../src/report/training_rx_report';
import { overlaidSession } from '../../src/ui/voice_session_overlay';
import { answerLanguage } from '../../src/voice/ai_question';

// The whole app, with sessions that are finished without anybody training. These two need the app's services.
const { trainingHistory } = await import('../../src/app/training_services');
const { voiceAssistant } = await import('../../src/app/voice_services');

const videoTitle = 'Warm-up';

async function finishLesson() {
  const report = recordDemoLesson();
  const session = { report, localSummary: report.summary };
  const saved = await trainingHistory.saveFromReport({ ...session, rxReport: composeLocal(session), videoTitle });
  const reply = await voiceAssistant.requestPoseCoaching(
    rxQuestion(session, { videoTitle }, answerLanguage(navigator.language)),
  );
  if (!reply) return;
  await trainingHistory.change(saved!.id, (detail) => {
    const { aiSummary, report: rxReport } = applyAiReply(reply, detail.rxReport!, session, detail);
    return { aiSummary, rxReport };
  });
}

const player = { color: '', inFrame: true, score: 0.8, roundWins: 4 };
const summary: PkSessionSummary = {
  players: [
    { ...player, slot: 0, label: 'P1' },
    { ...player, slot: 1, label: 'P2', score: 0.7, roundWins: 3 },
  ],
  totalRounds: 7,
  rounds: [],
  overallScorePercent: 75,
  playerCount: 2,
};

async function finishMatch() {
  const match = { summary, localSummary: PkTrainingReport.compose(summary), videoTitle };
  const rxReport = PkTrainingReport.buildRxReport(match);
  const saved = await trainingHistory.saveFromPkSummary({ ...match, rxReport, scorePercent: 75 });
  const reply = await voiceAssistant.requestPoseCoaching(
    PkTrainingReport.question(match, answerLanguage(navigator.language)),
  );
  if (!reply) return;
  await trainingHistory.change(saved!.id, (detail) => {
    const result = PkTrainingReport.resolveAiResult(reply, detail.rxReport!);
    return { aiSummary: result.summary, rxReport: result.report };
  });
}

/** The summaries that the phone keeps, the newest first. */
async function storedSummaries() {
  await trainingHistory.ready;
  const sessions = await Promise.all(trainingHistory.listSessions().map(({ id }) => trainingHistory.load(id)));
  return sessions.map((session) => session?.rxReport?.summary);
}

const exposed = {
  finishLesson,
  finishMatch,
  storedSummaries,
  signOut: () => services.user.logout(),
  /** The main page has ended whatever the person before had asked. */
  isAtRest: () => overlaidSession.peek()!.generation > 1,
};

declare global {
  var coachedApp: typeof exposed;
}
globalThis.coachedApp = exposed;
