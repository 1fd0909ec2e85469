import { percent, roundHalfAway } from '../../../platform/rounding';
import type { CourseKnowledgeBase } from '../../../pose/course/course_knowledge_base';
import { hasPkData, type PkSessionSummary, winnerOf } from '../../../pose/record/pk_session_summary';
import type { RxReport } from '../../../pose/record/rx_report';
import type { TrainingAnalysisReport } from '../../../pose/record/training_analysis';
import type { TrainingSessionDetail } from '../../../pose/record/training_session_record';
import * as PkTrainingReport from '../../../report/pk_training_report';
import { buildFindings } from '../../../report/rx_findings';
import { rxQuestion } from '../../../report/rx_question';
import { applyAiReply } from '../../../report/rx_reply';
import { composeLocal, displaySpeakText, ensureDiagnosisFilled } from '../../../report/training_rx_report';
import * as TrainingSettlement from '../../../report/training_settlement';
import type { AiQuestion, AnswerLanguage } from '../../../voice/ai_question';
import type { Lesson } from '../lesson';

/** What is known of a session when it ends. */
export interface Measured {
  /** Missing if there was nothing to compare. */
  readonly report: TrainingAnalysisReport | undefined;
  /** Of two players; then this is what the session comes to. */
  readonly match: PkSessionSummary | undefined;
  /** From 0 to 1: the part of the lesson during which the person moved along. */
  readonly followedShare: number;
}

/** A session in words, of one person or of a match: written on the phone first, then better by the AI. */
export interface SessionReport {
  readonly localSummary: string;
  readonly rxReport: RxReport;
  /** To be spoken, and shown while the AI works. */
  readonly speak: string;
  readonly scorePercent: number;
  /** One for each player of a match. */
  readonly scoreLines?: readonly string[];
  /** Missing if the AI has nothing to tell. */
  readonly question?: ((answer: AnswerLanguage) => AiQuestion) | undefined;
  /** What the AI's reply makes of it; without one, the phone fills in what the AI was to write. */
  merge(reply: string | undefined, detail: TrainingSessionDetail | undefined): Merged;
}

/** What people are told of a session. */
export interface Told {
  readonly speak: string;
  /** Missing if people read what they hear. */
  readonly shown?: string | undefined;
}

interface Merged extends Told {
  readonly rxReport: RxReport;
  /** Missing if the AI added nothing. */
  readonly aiSummary?: string | undefined;
}

/** Gives nothing if nobody was seen. */
export function reportOf(
  { report, match, followedShare }: Measured,
  lesson: Lesson,
  knowledgeBase: CourseKnowledgeBase | undefined,
): SessionReport | undefined {
  const figures = report ? figuresOf(report, followedShare, lesson, knowledgeBase) : {};
  if (match) return hasPkData(match) ? matchReport(match, lesson, figures) : undefined;
  return report && trainingReport(report, lesson, knowledgeBase, figures);
}

function figuresOf(
  report: TrainingAnalysisReport,
  followedShare: number,
  { kcal, courseCode, lessonId }: Lesson,
  knowledgeBase: CourseKnowledgeBase | undefined,
) {
  return TrainingSettlement.build({
    report,
    actionSteps: knowledgeBase?.hasSegments ? knowledgeBase.reportActionSteps() : undefined,
    courseCode,
    lessonId,
    kcal: kcal && roundHalfAway(kcal * followedShare),
  });
}

function trainingReport(
  report: TrainingAnalysisReport,
  lesson: Lesson,
  knowledgeBase: CourseKnowledgeBase | undefined,
  figures: RxReport,
): SessionReport {
  const localSummary = report.summary.trim() || displaySpeakText(composeLocal({ report, knowledgeBase }));
  const session = { report, knowledgeBase, localSummary };
  const findings = buildFindings(report);
  const rxReport = { ...ensureDiagnosisFilled(composeLocal(session, findings), session, findings), ...figures };
  const speak = displaySpeakText(rxReport, localSummary);
  return {
    localSummary,
    // With a diagnosis: should the phone end the app before the AI answers, the record alone has no joints to make one of.
    rxReport: ensureDiagnosisFilled(rxReport, session, findings),
    speak,
    scorePercent: percent(report.averageScore),
    question: (answer) => rxQuestion(session, { videoTitle: lesson.title, courseId: lesson.id }, answer),
    merge(reply = '', detail) {
      const { report: merged, ...told } = applyAiReply(reply, rxReport, session, detail);
      return { rxReport: merged, ...told };
    },
  };
}

function matchReport(summary: PkSessionSummary, { title }: Lesson, figures: RxReport): SessionReport {
  const localSummary = PkTrainingReport.compose(summary);
  const match = { summary, localSummary, videoTitle: title };
  const rxReport = { ...PkTrainingReport.buildRxReport(match), ...figures };
  const speak = PkTrainingReport.displaySpeakText(rxReport);
  return {
    localSummary,
    rxReport,
    speak,
    scorePercent: summary.overallScorePercent,
    scoreLines: PkTrainingReport.scoreBreakdownLines(summary),
    // It would make a winner of whoever was seen alone.
    question: winnerOf(summary) && ((answer) => PkTrainingReport.question(match, answer)),
    merge(reply) {
      if (!reply) return { rxReport, speak };
      const told = PkTrainingReport.resolveAiResult(reply, rxReport);
      const aiSummary = told.summary || undefined;
      return { rxReport: told.report, speak: told.speak, shown: aiSummary, aiSummary };
    },
  };
}
