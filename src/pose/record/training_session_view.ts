import { textIn } from '../../platform/json_fields';
import type { RxReport } from './rx_report';
import type { TrainingSessionDetail, TrainingSessionSegmentSummary } from './training_session_record';

/** What a list of sessions shows of one. */
export interface TrainingSessionListItem extends Pick<
  TrainingSessionDetail,
  'id' | 'videoTitle' | 'videoUrl' | 'startedAt' | 'endedAt' | 'durationSec' | 'scorePercent' | 'snapshotPath'
> {
  /** Segments, or rounds of a match. */
  readonly segmentCount: number;
  readonly summaryPreview: string;
  readonly hasLocalSummary: boolean;
  readonly hasAiSummary: boolean;
  readonly reportType: ReportType;
}

type ReportType = 'follow_along' | 'pk_recap';

const previewLength = 48;

export function toListItem(detail: TrainingSessionDetail): TrainingSessionListItem {
  const { id, videoTitle, videoUrl, startedAt, endedAt, durationSec, scorePercent, snapshotPath } = detail;
  const summary = displaySummary(detail);
  const isPk = isPkRx(detail.rxReport);
  return {
    id,
    videoTitle,
    videoUrl,
    startedAt,
    endedAt,
    durationSec,
    scorePercent,
    snapshotPath,
    segmentCount: isPk ? Math.trunc(Number(detail.rxReport?.totalRounds)) || 0 : detail.segments.length,
    summaryPreview: summary.length > previewLength ? `${summary.slice(0, previewLength)}…` : summary,
    hasLocalSummary: detail.localSummary.trim() !== '',
    hasAiSummary: Boolean(detail.aiSummary?.trim()),
    reportType: isPk ? 'pk_recap' : 'follow_along',
  };
}

/** Whether there is anything to show: sessions in which nobody was seen leave empty records. */
export function hasComparableData(detail: TrainingSessionDetail): boolean {
  return (
    detail.segments.length > 0 || detail.scorePercent > 0 || detail.averageUserMotion > 0 || detail.activeRatio > 0
  );
}

/** The AI's summary, also if only the report holds it. */
export function effectiveAiSummary({ aiSummary, rxReport = {} }: TrainingSessionDetail): string | undefined {
  if (aiSummary?.trim()) return aiSummary.trim();
  if (!['ai+local', 'ai_text', 'ai'].includes(textIn(rxReport.source))) return undefined;
  return [rxReport.summary, rxReport.speakSummary, rxReport.aiSummary].map((text) => textIn(text).trim()).find(Boolean);
}

export function displaySummary(detail: TrainingSessionDetail): string {
  return effectiveAiSummary(detail) ?? detail.localSummary.trim();
}

export function displayAdvice({ advice, aiAdvice }: TrainingSessionSegmentSummary): string {
  return aiAdvice?.trim() || advice.trim();
}

/** Whether a report is that of a match between players. */
export function isPkRx(rxReport: RxReport = {}): boolean {
  return rxReport.reportType === 'pk_recap' || rxReport.mode === 'pk' || rxReport.dataMode === 'pk_session';
}
