import type { ReadonlySignal } from '@preact/signals';
import { formatDuration } from '../../l10n/ko_date_time_util';
import { translate, translateWithParams } from '../../l10n/translate';
import { textIn } from '../../platform/json_fields';
import { localDateTime } from '../../platform/local_time';
import { roundHalfAway } from '../../platform/rounding';
import type { RxReport } from '../../pose/record/rx_report';
import type { TrainingSessionDetail } from '../../pose/record/training_session_record';
import { effectiveAiSummary, hasComparableData, isPkRx } from '../../pose/record/training_session_view';
import { ProgressRing } from '../../ui/progress_ring';
import { TintedIcon } from '../../ui/tinted_icon';
import { DiagnosisReportCard } from './diagnosis_report_card';
import { PkReportDetailSection } from './pk_report_detail_section';
import { ReportCard, scoreColour, SummaryCard } from './report_parts';
import { ScoreGrid } from './score_grid';
import { SegmentTimelineCard } from './segment_timeline_card';
import css from './training_session_report_body.module.css';

interface Props {
  detail: TrainingSessionDetail;
  /** That of the record, completed. */
  rxReport: ReadonlySignal<RxReport | undefined>;
}

/** All that is known of a training or a match */
export const TrainingSessionReportBody = ({ detail, rxReport }: Props) => (
  <div class={css.room}>
    {isPkRx(detail.rxReport) ? (
      <PkReportDetailSection detail={detail} />
    ) : (
      <div class={css.report}>
        <HeroCard detail={detail} />
        <ReportCard class={css.metrics}>
          <ScoreGrid of={detail} />
        </ReportCard>
        <SummaryColumn detail={detail} rxReport={rxReport} />
        <SegmentColumn detail={detail} />
      </div>
    )}
  </div>
);

function HeroCard({ detail }: { detail: TrainingSessionDetail }) {
  const colour = scoreColour(detail.averageScore);
  const facts: [icon: string, text: string][] = [
    ['icon_time', localDateTime(detail.startedAt).slice(0, 16)],
    ['sports_duration', formatDuration(detail.durationSec)],
    ['ui_grid', translateWithParams('segmentCountLabel', { count: detail.segments.length })],
    ['ui_bolt', translateWithParams('activeRatio', { pct: roundHalfAway(detail.activeRatio * 100) })],
  ];
  return (
    <ReportCard class={css.hero} style={{ '--score': colour }}>
      <div class={css.ring}>
        <ProgressRing
          progress={detail.averageScore}
          strokeWidth="7px"
          backgroundColor={`rgb(from ${colour} r g b / 16%)`}
          progressColor={colour}
          fillMs={900}
        >
          <strong>{detail.scorePercent}</strong>
          <small>{translate('scoreUnit')}</small>
        </ProgressRing>
      </div>
      <div class={css.about}>
        <p class={css.overall}>{translate('overallScore')}</p>
        <h2>{detail.videoTitle || translate('untitledCourse')}</h2>
        <ul>
          {facts.map(([icon, text]) => (
            <li key={icon}>
              <TintedIcon name={icon} size="14px" />
              {text}
            </li>
          ))}
        </ul>
      </div>
      <ScoreGrid of={detail} class={css.beside} />
    </ReportCard>
  );
}

function SummaryColumn({ detail, rxReport }: Props) {
  const hasDiagnosis = hasComparableData(detail);
  const aiSummary = effectiveAiSummary(detail);
  const localSummary = detail.localSummary.trim() || narrativeIn(detail.rxReport);
  return (
    <div class={css.column}>
      {hasDiagnosis && rxReport.value && <DiagnosisReportCard rxReport={rxReport.value} />}
      {aiSummary && <SummaryCard title={translate('aiSummary')} by="ai" text={aiSummary} />}
      {localSummary && <SummaryCard title={translate('localSummary')} by="phone" text={localSummary} />}
      {!hasDiagnosis && !aiSummary && !localSummary && (
        <SummaryCard title={translate('localSummary')} text={translate('noSummaryYet')} />
      )}
    </div>
  );
}

/** What a report tells in sentences. */
const narrativeIn = ({ speakSummary, summary, poseFollowAlongSummary }: RxReport = {}) =>
  [speakSummary, summary, poseFollowAlongSummary].map((text) => textIn(text).trim()).find(Boolean);

function SegmentColumn({ detail }: { detail: TrainingSessionDetail }) {
  const count = detail.segments.length;
  return (
    <section class={css.column}>
      <h2 class={css.heading}>
        <TintedIcon name="data_statistics" size="18px" />
        {translate('segmentStages')}
        {count > 0 && <small>{translateWithParams('segmentCountLabel', { count })}</small>}
      </h2>
      {count > 0 ? (
        <SegmentTimelineCard detail={detail} />
      ) : (
        <ReportCard class={css.empty}>{translate('noSegmentData')}</ReportCard>
      )}
    </section>
  );
}
