import type { JsonMap } from '../platform/json_fields';
import { type CourseKnowledgeBase, prescriptionToJson } from '../pose/course/course_knowledge_base';
import { reportTtsOutput } from '../speech/matcha_tts_text';
import {
  type AiQuestion,
  analyzeLanguageContext,
  analyzeLanguageEnvelope,
  type AnswerLanguage,
} from '../voice/ai_question';
import { reportContextForAi } from '../voice/chinese_report_context';
import { reportContext } from '../voice/training_context_builder';
import { buildFindings, type Findings, findingsToJson } from './rx_findings';
import { localDiagnosis, matchCompensations } from './rx_prescription';
import { composeLocal, ensureDiagnosisFilled, type RxSession, rxSchema } from './training_rx_report';

const reportRules = {
  en: [
    'Write all user-facing strings in English.',
    'Ground the report in courseName/videoTitle and session metrics.',
    'Primary evidence: followAlongComparison and findings.',
    'Write fresh summary, speakSummary, diagnosis, doctorAdvice for THIS session.',
    'poseFollowAlongDraft is REFERENCE ONLY—rewrite; do not copy verbatim.',
    'diagnosis item: {name, level:"high"|"medium"|"low", appearanceImpact, healthCrisis}.',
    'doctorAdvice: one string with 1-3 actionable tips.',
    'Return one JSON object only; no markdown fences.',
  ],
  zh: [
    '面向用户文案用简体中文；JSON字段名英文；diagnosis.level只能是high/medium/low。',
    '结合本场跟练课程名（courseName/videoTitle）与跟练比对数据写报告。',
    '主证据是 followAlongComparison 与 findings。',
    '必须为本场新写 summary、speakSummary、diagnosis、doctorAdvice。',
    'poseFollowAlongDraft / diagnosisReference 仅供结构参考，禁止原文照抄。',
    'diagnosis 1到3条：name/level/appearanceImpact/healthCrisis；doctorAdvice为中文字符串。',
    '只返回一个 JSON 对象，不要 markdown 代码围栏。',
  ],
};

/** Asks the AI to write the session's report. */
export function rxQuestion(
  session: RxSession,
  course: { videoTitle: string; courseId?: string | undefined },
  answer: AnswerLanguage,
): AiQuestion {
  const { report, knowledgeBase, localSummary = '' } = session;
  const { prefersEnglish } = answer;
  const videoTitle = course.videoTitle.trim();
  const courseId = course.courseId?.trim();
  const findings = buildFindings(report);
  const language = analyzeLanguageContext(answer);
  const ttsOutput = reportTtsOutput(prefersEnglish);
  const voiceOutput = {
    ...ttsOutput,
    locale: language.locale,
    systemLocale: language.systemLocale,
    engine: 'matcha_sherpa',
  };
  return {
    instruction: (prefersEnglish ? englishInstruction : chineseInstruction)(
      videoTitle,
      Boolean(knowledgeBase),
      ttsOutput.instruction,
    ),
    context: {
      ...language,
      voiceOutput,
      ttsOutput: voiceOutput,
      dataMode: 'full_session_comparison',
      outputSchema: rxSchema,
      ...(videoTitle && { videoTitle, courseName: videoTitle }),
      ...(courseId && { courseId }),
      followAlongComparison: (prefersEnglish ? reportContext : reportContextForAi)(report, localSummary),
      findings: findingsToJson(findings),
      ...(localSummary.trim() && { poseFollowAlongSummary: localSummary.trim() }),
      ...(knowledgeBase && { knowledgeBase: trimKnowledgeBase(knowledgeBase, findings) }),
      poseFollowAlongDraft: draftOf(session, findings),
      hasCourseKnowledgeBase: Boolean(knowledgeBase),
      reportRules: reportRules[prefersEnglish ? 'en' : 'zh'],
      ...analyzeLanguageEnvelope(answer),
    },
  };
}

function englishInstruction(course: string, hasKnowledgeBase: boolean, speakSummaryStyle: string): string {
  return [
    'Return ONE JSON object only, no markdown, no plain chat. ',
    course && `Course="${course}". `,
    'Keys: speakSummary, summary, diagnosis[{name,level,appearanceImpact,healthCrisis}] (1-3), doctorAdvice. ',
    'level must be high|medium|low. Rewrite from followAlongComparison/findings; draft is reference only. ',
    hasKnowledgeBase && 'KB is reference only. ',
    `speakSummary style: ${speakSummaryStyle}`,
  ]
    .filter(Boolean)
    .join('');
}

function chineseInstruction(course: string, hasKnowledgeBase: boolean, speakSummaryStyle: string): string {
  return [
    '必须只返回一个JSON对象，不要markdown，不要只回口播句子。',
    course && `本场跟练课程是「${course}」。`,
    '必填键：speakSummary、summary、diagnosis（1到3条，每项name/level/appearanceImpact/healthCrisis）、doctorAdvice。',
    'level只能是high或medium或low。内容必须依据 followAlongComparison 与 findings 按本场重写；',
    'poseFollowAlongDraft 仅供结构参考，禁止照抄。',
    hasKnowledgeBase && '知识库仅供参考。',
    `面向用户文案用简体中文。其中口播字段约束：${speakSummaryStyle}`,
  ]
    .filter(Boolean)
    .join('');
}

/** What the app would have written itself, to show the AI the form. Never stored. */
function draftOf(session: RxSession, findings: Findings): JsonMap {
  const { knowledgeBase } = session;
  const { diagnosis, doctorAdvice } = localDiagnosis(findings, knowledgeBase);
  const draft = knowledgeBase
    ? ensureDiagnosisFilled({ ...composeLocal(session, findings), diagnosis, doctorAdvice }, session, findings)
    : { schema: rxSchema, kbBacked: false, diagnosis, doctorAdvice };
  return { ...draft, referenceOnly: true, diagnosisReference: diagnosis, doctorAdviceReference: doctorAdvice };
}

/** The parts of a knowledge base that bear on the session. */
function trimKnowledgeBase(course: CourseKnowledgeBase, { concerns }: Findings): JsonMap {
  const { compensations, ...prescription } = course.prescription;
  const goals = course.meta.goals.trim();
  const muscles = course.meta.muscles.trim();
  return {
    kbId: course.kbId,
    courseId: course.courseId,
    courseTitle: course.title,
    ...(course.productId && { productId: course.productId }),
    meta: { ...(goals && { goals }), ...(muscles && { muscles }) },
    matchedCompensations: matchCompensations(compensations, concerns),
    prescription: prescriptionToJson(prescription),
    segmentHints: course.segments.slice(0, 4).map(({ name, purpose, tips }) => {
      const error = tips.find(({ category }) => ['commonErrors', 'deviationPrevention'].includes(category));
      return {
        name,
        ...(purpose.trim() && { purpose: purpose.trim() }),
        ...(error && { commonError: error.text }),
      };
    }),
  };
}
