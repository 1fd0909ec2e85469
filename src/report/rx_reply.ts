import { isJsonMap, type Stored } from '../platform/json_fields';
import type { RxReport } from '../pose/record/rx_report';
import type { TrainingSessionDetail } from '../pose/record/training_session_record';
import { type AiResult, aiText, plainReply, tryParseAiJson } from '../voice/ai_reply';
import {
  hasDisplayableHotspots,
  type Hotspot,
  levelIn,
  parseDiagnosisList,
  parseHotspotList,
  sanitizeDiagnosisCopy,
  soften,
  withContent,
} from './rx_content';
import {
  displaySpeakText,
  ensureDiagnosisFilled,
  fillDiagnosisFromFindingsIfMissing,
  hotspotsForDisplay,
  type RxSession,
} from './training_rx_report';

/**
 * Merges the AI's reply into a session's report; `''` if there was none. `detail` is the session's record, if it has one
 * yet. The AI's summary is missing if it only repeats the local one.
 */
export function applyAiReply(
  reply: string,
  rx: RxReport,
  session: RxSession,
  detail?: TrainingSessionDetail,
): { report: RxReport; speak: string; aiSummary: string | undefined } {
  const { localSummary = '' } = session;
  const result = resolveAiResult(reply, rx, localSummary);
  // By itself, the phone would find bad shoulders in squats with the hands on the hips.
  const mayDiagnose = session.knowledgeBase || result.report.source === 'ai_text';
  const diagnosed = mayDiagnose ? fillDiagnosisFromFindingsIfMissing(result.report, session) : result.report;
  const filled = ensureDiagnosisFilled(diagnosed, session);
  const hotspots = hasDisplayableHotspots(filled.hotspots) ? filled.hotspots : hotspotsForDisplay(filled, detail);
  const report = { ...filled, hotspots, prescriptionPending: false };
  const speak = extractCoachingTextFromAi(reply, result.speak);
  return { report, speak, aiSummary: persistableAiSummary(result, localSummary) };
}

/** A reply that can't be used leaves the report as it is. */
export function resolveAiResult(reply: string, rx: RxReport, localSummary: string): AiResult {
  const json = tryParseAiJson(reply);
  const plain = json ? '' : claimText(plainReply(reply));
  const given = json ? readReply(json) : withContent({ summary: plain, speakSummary: plain });
  const fallback = displaySpeakText(rx, localSummary);
  if (Object.keys(given).length === 0) return { summary: '', report: rx, speak: fallback };

  const merged: RxReport = { ...rx, source: json ? 'ai+local' : 'ai_text', prescriptionPending: false, ...given };
  const summary = aiText(merged.summary) || buildReadableSummary(merged);
  const speak = aiText(merged.speakSummary) || summary || fallback;
  const report = { ...merged, summary, speakSummary: speak };
  const hasKnowledgeBase = rx.kbBacked === true || 'kbId' in rx;
  return { summary, report: json && !hasKnowledgeBase ? withoutPrescription(report) : report, speak };
}

/** Only reports with a knowledge base carry these. The summary may still draw on what the AI made up. */
const prescriptionKeys: string[] = [
  'hotspots',
  'rx',
  'dailyPlan',
  'shortRisks',
  'prescriptionCompensations',
  'matchedCompensationNames',
] satisfies (keyof RxReport)[];

const withoutPrescription = (report: RxReport): RxReport =>
  Object.fromEntries(Object.entries(report).filter(([key]) => !prescriptionKeys.includes(key)));

/** What can be used of a reply, under the report's keys. */
function readReply(reply: RxReport): RxReport {
  const { doctorAdvice } = reply;
  const rx = isJsonMap(reply.rx) ? reply.rx : {};
  return withContent({
    headline: aiText(reply.headline),
    badge: aiText(reply.badge),
    speakSummary: aiText(reply.speakSummary),
    summary: claimText(reply.summary),
    diagnosis: parseDiagnosisList(reply.diagnosis),
    doctorAdvice: sanitizeDiagnosisCopy(
      Array.isArray(doctorAdvice) ? doctorAdvice.map(aiText).filter(Boolean).join('\n') : aiText(doctorAdvice),
    ),
    hotspots: parseHotspotList(firstFour(reply.hotspots)).map(readHotspot),
    rx: withContent({
      emergency: claimText(rx.emergency),
      dailyCourse: claimText(rx.dailyCourse),
      hardware: claimText(rx.hardware),
    }),
    dailyPlan: claimText(reply.dailyPlan),
    shortRisks: claimText(reply.shortRisks),
  } satisfies RxReport);
}

const firstFour = (value: unknown) => (Array.isArray(value) ? value.slice(0, 4) : []);

function readHotspot({ region, level, title, copy }: Stored<Hotspot>): Hotspot {
  return {
    region: aiText(region) || 'core',
    level: levelIn(level),
    title: aiText(title) || '姿态提示',
    copy: claimText(aiText(copy) || title),
  };
}

/** A text without the numbers that the AI likes to promise and nobody measured. */
function claimText(value: unknown): string {
  const text = aiText(value)
    .replace(/\d+(?:\.\d+)?\s*%/g, '')
    .replace(/增加\s*\d+/g, '增加');
  return soften(text);
}

/** A summary made of the report's own parts. */
function buildReadableSummary({ diagnosis, hotspots, doctorAdvice, rx, speakSummary }: RxReport): string {
  const findings = parseDiagnosisList(diagnosis).map(({ name, appearanceImpact }) => [name, appearanceImpact]);
  const marks = parseHotspotList(hotspots).map(({ title, copy }) => [aiText(title), aiText(copy)]);
  const emergency = isJsonMap(rx) ? aiText(rx.emergency) : '';
  const parts = [
    ...(findings.length > 0 ? findings : marks).slice(0, 2).map((texts) => texts.filter(Boolean).join('：')),
    aiText(doctorAdvice) || (emergency && `建议${emergency}`),
  ];
  return parts.filter(Boolean).join(' ') || aiText(speakSummary);
}

/** What the AI added to the local summary; nothing if it only repeats that. */
function persistableAiSummary({ summary, speak }: AiResult, localSummary: string): string | undefined {
  if (!summary) return undefined;
  const letters = (text: string) => text.replace(/[\s，。！？、；：,.!?;:]/g, '').toLowerCase();
  const local = letters(localSummary);
  return [summary, speak].find((text) => !local || letters(text) !== local);
}

/** The line that the coach speaks. */
export function extractCoachingTextFromAi(reply: string, fallback: string): string {
  const json = tryParseAiJson(reply);
  const given = json ? aiText(json.speakSummary) || claimText(json.summary) : claimText(plainReply(reply));
  return given || fallback;
}
