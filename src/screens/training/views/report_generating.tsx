import { translate } from '../../../l10n/translate';
import css from './report_generating.module.css';

/** Over the whole screen while the report is being written. */
export const ReportGenerating = () => (
  <div class={css.veil} data-veil role="status">
    <div class={css.scene}>
      <img src="/assets/img/report_waiting.webp" alt="" />
    </div>
    <p class={css.title}>
      {translate('generatingReport')}
      <span class={css.dots} aria-hidden="true">
        {[0, 1, 2].map((dot) => (
          <i key={dot} style={{ '--dot': dot }} />
        ))}
      </span>
    </p>
  </div>
);
