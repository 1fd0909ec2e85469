import { type MessageKey, translate } from '../../l10n/translate';
import { clamp } from '../../platform/numbers';
import { roundHalfAway } from '../../platform/rounding';
import type { SampleAverages } from '../../pose/record/training_analysis';
import { scoreColour } from './report_parts';
import css from './score_grid.module.css';

type Averages = Pick<SampleAverages, 'averageBestFrame' | 'averagePosition' | 'averageAngle' | 'averageRhythm'>;

export interface Dimension {
  readonly label: MessageKey;
  /** 0..1 */
  readonly value: number;
}

/** What a training, or one segment of it, is scored by */
export const dimensionsOf = (averages: Averages): Dimension[] => [
  { label: 'poseLabel', value: averages.averageBestFrame },
  { label: 'positionLabel', value: averages.averagePosition },
  { label: 'angleLabel', value: averages.averageAngle },
  { label: 'rhythmLabel', value: averages.averageRhythm },
];

/** Two beside each other, if there is room for them. */
export const ScoreGrid = ({ of, class: more = '' }: { of: Averages; class?: string }) => (
  <dl class={`${css.grid} ${more}`}>
    {dimensionsOf(of).map(({ label, value }) => (
      <div key={label} class={css.tile} style={{ '--score': scoreColour(value), '--filled': clamp(value) }}>
        <dt>{translate(label)}</dt>
        <dd>{roundHalfAway(value * 100)}</dd>
      </div>
    ))}
  </dl>
);
