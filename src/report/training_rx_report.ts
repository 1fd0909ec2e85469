import { type Stored, textIn } from '../platform/json_fields';
import type { CourseKbCompensation, CourseKnowledgeBase } from '../pose/course/course_knowledge_base';
import type { RxReport } from '../pose/record/rx_report';
import { durationOf, type TrainingAnalysisReport } from '../pose/record/training_analysis';
import type { TrainingSessionDetail } from '../pose/record/training_session_record';
import {
  hasDiagnosisContent,
  hasDisplayableHotspots,
  hasRxContent,
  type Hotspot,
  parseHotspotList,
} from './rx_content';
import { buildFindings, buildFindingsFromDetail, type Findings } from './rx_findings';
import {
  allWellHotspot,
  buildKbPrescriptionContent,
  fallbackHotspots,
  hotspotsFromDiagnosis,
  localDiagnosis,
} from './rx_prescription';

/**
 * The report of a training that people read, kept with the session. It is never changed in place: every function here
 * gives a new one, so that what others added to it stays.
 */
export const rxSchema = 'Tarvex_rx_v1';

/** A finished session with what is known about it. */
export interface RxSession {
  readonly report: TrainingAnalysisReport;
  readonly knowledgeBase?: CourseKnowledgeBase | undefined;
  readonly localSummary?: string | undefined;
}

/** The first version. Diagnosis and advice stay empty for the AI to write. */
export function composeLocal(session: RxSession, findings = buildFindings(session.report)): RxReport {
  const { report, knowledgeBase, localSummary } = session;
  const content = knowledgeBase && buildKbPrescriptionContent(findings, knowledgeBase, localSummary);
  return {
    schema: rxSchema,
    source: knowledgeBase ? 'local_pending_ai' : 'local',
    kbBacked: Boolean(knowledgeBase),
    prescriptionPending: true,
    headline: findings.riskLevel === 'high' ? '运动代偿提示' : '跟练姿态小结',
    badge: '跟练姿态分析',
    durationSec: durationOf(report),
    scorePercent: findings.scorePercent,
    riskLevel: findings.riskLevel,
    speakSummary: localSummary?.trim() || speakSummaryOf(findings, content?.prescriptionCompensations?.[0]),
    ...(knowledgeBase && { kbId: knowledgeBase.kbId, courseId: knowledgeBase.courseId }),
    ...content,
    diagnosis: [],
    doctorAdvice: '',
  };
}

function speakSummaryOf({ riskLevel }: Findings, compensation: CourseKbCompensation | undefined): string {
  if (compensation) return `记住${compensation.correct}。下组继续稳住。`;
  if (riskLevel === 'high') return '跟练偏差偏多。先降强度对齐动作。核心收紧再继续。';
  return '跟练完成。保持沉肩收腹。下节课见。';
}

/** Reports to which diagnosis and advice come from the AI, or came. */
const aiSources = ['local_pending_ai', 'ai+local', 'ai_text'];

/**
 * Fills what is missing from the knowledge base. The first time, that leaves diagnosis and advice to the AI; a report
 * that comes here again without its reply gets them as well.
 */
export function ensureDiagnosisFilled(rx: RxReport, session: RxSession, findings?: Findings): RxReport {
  const { report, knowledgeBase, localSummary } = session;
  if (!knowledgeBase) return rx;
  const content = buildKbPrescriptionContent(findings ?? buildFindings(report), knowledgeBase, localSummary);
  return {
    ...fillMissing(rx, content, { diagnosis: !aiSources.includes(textIn(rx.source)) }),
    source: rx.source === 'local_pending_ai' ? 'kb_personalized' : rx.source,
    prescriptionPending: false,
  };
}

/** With the content's keys where the report has nothing to show; with diagnosis and advice only if they are wanted. */
export function fillMissing(rx: RxReport, content: RxReport, wanted: { diagnosis: boolean }): RxReport {
  const missing = (Object.entries(content) as [keyof RxReport, unknown][]).filter(([key]) => {
    if (key === 'hotspots') return !hasDisplayableHotspots(rx.hotspots);
    const isDiagnosis = key === 'diagnosis' || key === 'doctorAdvice';
    return !hasRxContent(rx[key]) && (wanted.diagnosis || !isDiagnosis);
  });
  return { ...rx, ...Object.fromEntries(missing) };
}

/** For when the AI has had its turn: its reply may lack diagnosis and advice, or be missing. */
export function fillDiagnosisFromFindingsIfMissing(rx: RxReport, { report, knowledgeBase }: RxSession): RxReport {
  const local = localDiagnosis(buildFindings(report), knowledgeBase);
  return {
    ...rx,
    diagnosis: hasDiagnosisContent(rx) ? rx.diagnosis : local.diagnosis,
    doctorAdvice: hasRxContent(rx.doctorAdvice) ? rx.doctorAdvice : local.doctorAdvice,
  };
}

/** To be spoken, and shown while the AI works. */
export function displaySpeakText(rx: RxReport, fallback = ''): string {
  return textIn(rx.speakSummary).trim() || fallback.trim();
}

/** Never empty. The record helps where the report has none. */
export function hotspotsForDisplay(rx: RxReport, detail?: TrainingSessionDetail): readonly Stored<Hotspot>[] {
  const hotspots = [parseHotspotList(rx.hotspots), hotspotsFromDiagnosis(rx.diagnosis)].find((list) => list.length > 0);
  return hotspots ?? (detail ? fallbackHotspots(buildFindingsFromDetail(detail)) : [allWellHotspot]);
}
