import { type MessageKey, translate, translateWithParams } from '../../l10n/translate';
import { textIn } from '../../platform/json_fields';
import type { RxReport } from '../../pose/record/rx_report';
import { type Diagnosis, parseDiagnosisList } from '../../report/rx_content';
import { ReportCard } from './report_parts';
import css from './diagnosis_report_card.module.css';

/** What the training tells about the person's posture, and what to do about it */
export function DiagnosisReportCard({ rxReport }: { rxReport: RxReport }) {
  const { scorePercent, prescriptionPending } = rxReport;
  const findings = parseDiagnosisList(rxReport.diagnosis);
  return (
    <ReportCard class={css.card}>
      <div class={css.findings}>
        <header>
          <h2>{translate('diagnosisTitle')}</h2>
          {typeof scorePercent === 'number' &&
            translateWithParams('diagnosisScore', { score: Math.trunc(scorePercent) })}
        </header>
        {prescriptionPending === true && findings.length === 0 && (
          <p class={css.pending} role="status">
            {translate('diagnosisPending')}
          </p>
        )}
        {findings.map((finding, index) => (
          <DiagnosisItemRow key={index} finding={finding} />
        ))}
      </div>
      <div class={css.advice}>
        <h2>{translate('fitnessAdviceDigitalRx')}</h2>
        <p>{textIn(rxReport.doctorAdvice).trim() || translate('fitnessAdviceFallback')}</p>
      </div>
    </ReportCard>
  );
}

const levels: Record<Diagnosis['level'], { label: MessageKey; colour: string }> = {
  high: { label: 'diagnosisHigh', colour: '#ff5a5a' },
  medium: { label: 'diagnosisMedium', colour: '#ffb347' },
  low: { label: 'diagnosisLow', colour: '#ff8b51' },
};

function DiagnosisItemRow({ finding }: { finding: Diagnosis }) {
  const { name, level, appearanceImpact, healthCrisis } = finding;
  const { label, colour } = levels[level];
  return (
    <section class={css.finding} style={{ '--level': colour }}>
      <h3>
        {name} ({translate(label)})
      </h3>
      {appearanceImpact && <p>{translate('diagnosisLooks') + appearanceImpact}</p>}
      {healthCrisis && <p>{translate('diagnosisHealth') + healthCrisis}</p>}
    </section>
  );
}
