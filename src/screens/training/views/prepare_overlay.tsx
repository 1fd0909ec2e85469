import { translate } from '../../../l10n/translate';
import { clamp } from '../../../platform/numbers';
import { percent } from '../../../platform/rounding';
import { ProgressRing } from '../../../ui/progress_ring';
import { TintedIcon } from '../../../ui/tinted_icon';
import type { TrainingParts } from '../training_controller';
import css from './prepare_overlay.module.css';

/** What the start is busy with. The first one takes long: there has to be a way back. */
export const PrepareOverlay = ({ training: { flow, warmUp } }: { training: TrainingParts }) => (
  <div class={css.veil} data-veil>
    <section class={css.card} role="status">
      <span class={css.pill}>
        <TintedIcon name="ui_sparkle" size="14px" />
        {translate('voicePreparing')}
      </span>
      <div class={css.ring}>
        <Progress warmUp={warmUp} />
      </div>
      <p class={css.task}>{translate(flow.task.value)}</p>
      <p class={css.hint}>{translate('preparingFollowAlongSessionHint')}</p>
      <button type="button" class={css.cancel} onClick={flow.cancel}>
        {translate('cancelPrepare')}
      </button>
    </section>
  </div>
);

function Progress({ warmUp }: Pick<TrainingParts, 'warmUp'>) {
  const { done = 0, total = 0 } = warmUp.progress.value ?? {};
  if (total === 0) return <i class={css.spinner} />;
  const progress = clamp(done / total);
  return (
    <ProgressRing
      progress={progress}
      strokeWidth="5.5px"
      backgroundColor="#4a454273"
      progressColor="#ff8b51"
      fillMs={420}
    >
      <strong class={css.percent}>{percent(progress)}%</strong>
    </ProgressRing>
  );
}
