import { textIn } from '../platform/json_fields';
import type { CourseKnowledgeBase } from '../pose/course/course_knowledge_base';
import type { CourseKnowledgeBaseCatalog } from '../pose/course/course_knowledge_base_catalog';
import type { RxReport } from '../pose/record/rx_report';
import type { TrainingSessionDetail } from '../pose/record/training_session_record';
import { isPkRx } from '../pose/record/training_session_view';
import { hasDiagnosisContent, hasDisplayableHotspots, hasRxContent } from './rx_content';
import { buildFindingsFromDetail } from './rx_findings';
import { buildKbPrescriptionContent } from './rx_prescription';
import { fillMissing, rxSchema } from './training_rx_report';

/** A report out of no more than the session's record. */
export function composeFromDetail(detail: TrainingSessionDetail, knowledgeBase?: CourseKnowledgeBase): RxReport {
  const findings = buildFindingsFromDetail(detail);
  return {
    schema: rxSchema,
    source: 'local_from_detail',
    kbBacked: Boolean(knowledgeBase),
    ...(knowledgeBase && { kbId: knowledgeBase.kbId, courseId: knowledgeBase.courseId }),
    scorePercent: detail.scorePercent,
    riskLevel: findings.riskLevel,
    diagnosis: [],
    doctorAdvice: '',
    ...(knowledgeBase && buildKbPrescriptionContent(findings, knowledgeBase, detail.localSummary)),
  };
}

/** The longest that a session's report waits for the AI, with all its tries. */
export const aiReplyMs = 5 * 60_000;

/** The stored report completed for display, as far as the record and the course's knowledge base allow. */
export async function hydrateRxForDetail(
  detail: TrainingSessionDetail,
  catalog: Pick<CourseKnowledgeBaseCatalog, 'load' | 'loadByKbId'>,
  now: number,
): Promise<RxReport> {
  const stored = detail.rxReport;
  if (stored && isPkRx(stored)) return stored;

  const knowledgeBase =
    stored && ((await catalog.loadByKbId(textIn(stored.kbId))) ?? (await catalog.load(textIn(stored.courseId))));
  const rx = complete(stored ?? composeFromDetail(detail), detail, knowledgeBase);
  const hasContent =
    hasDiagnosisContent(rx) ||
    hasRxContent(rx.doctorAdvice) ||
    hasDisplayableHotspots(rx.hotspots) ||
    hasRxContent(rx.rx);
  // A reply that never came would leave people waiting for it whenever they open the session.
  const isOver = rx.prescriptionPending === true && now - detail.endedAt > aiReplyMs;
  return hasContent || isOver ? { ...rx, prescriptionPending: false } : rx;
}

function complete(rx: RxReport, detail: TrainingSessionDetail, knowledgeBase?: CourseKnowledgeBase): RxReport {
  if (!knowledgeBase) return { ...rx, diagnosis: rx.diagnosis ?? [], doctorAdvice: rx.doctorAdvice ?? '' };
  const content = buildKbPrescriptionContent(buildFindingsFromDetail(detail), knowledgeBase, detail.localSummary);
  return {
    ...fillMissing(rx, content, { diagnosis: rx.prescriptionPending !== true }),
    courseId: rx.courseId ?? knowledgeBase.courseId,
    kbId: rx.kbId ?? knowledgeBase.kbId,
    kbBacked: true,
  };
}
