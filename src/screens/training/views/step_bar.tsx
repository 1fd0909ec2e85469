import { clamp } from '../../../platform/numbers';
import { percent } from '../../../platform/rounding';
import type { HudContent } from '../hud_content';
import css from './step_bar.module.css';

/** Of a lesson about whose steps nothing is known. */
const plainSteps = Array.from({ length: 12 }, () => 0);

/** How far the lesson is, a piece for each step: what is compared, what isn't, and what a rest follows. */
export function StepBar({ hud: { stepStyles, stepPosition, progress } }: { hud: HudContent }) {
  const isKnown = stepStyles.length > 0;
  const steps = isKnown ? stepStyles : plainSteps;
  const position = isKnown ? stepPosition : clamp(progress) * plainSteps.length;
  return (
    <div class={css.steps} data-many={steps.length > 16} aria-hidden="true">
      {steps.map((style, index) => (
        <i key={index} data-style={style}>
          <i style={{ width: `${percent(position - index)}%` }} />
        </i>
      ))}
    </div>
  );
}
