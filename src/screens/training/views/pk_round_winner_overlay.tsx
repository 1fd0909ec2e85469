import { translate } from '../../../l10n/translate';
import { roundHalfAway } from '../../../platform/rounding';
import type { RoundWon } from '../two_player_match';
import { metricsLayout } from './metrics_layout';
import css from './pk_round_winner_overlay.module.css';

const rays = Array.from({ length: 12 }, (_, ray) => ray * 30);
const rings = [0, 1, 2];

const scoreColors: [from: number, color: string][] = [
  [0.85, '#10b981'],
  [0.7, '#ff8b51'],
  [0.55, '#ffba5a'],
  [0.0011, '#f8894f'],
  [0, '#ff8b51'],
];

/** Celebrates who has won a round, over their card. Plays once: the next round gets an element of its own. */
export function PkRoundWinnerOverlay(props: { round: RoundWon; playerCount: number; height: number }) {
  const { round, playerCount, height } = props;
  const place = Math.min(round.winnerSlot, playerCount - 1);
  const { top, cardHeight, gap } = metricsLayout(height);
  const middle = top + place * (cardHeight + gap) + cardHeight / 2;
  const side = playerCount === 2 ? ['left', 'right'][place] : undefined;
  return (
    <div class={css.overlay} style={{ '--color': round.color, '--middle': `${middle}px` }}>
      {side && <i class={css.flash} data-side={side} />}
      <svg class={css.burst} viewBox="-170 -170 340 340" aria-hidden="true">
        {rings.map((ring) => (
          <g key={ring} style={{ '--delay': `${ring * 168}ms` }}>
            <circle class={css.ring} />
            <circle class={css.shine} />
          </g>
        ))}
        <g class={css.rays}>
          {rays.map((angle) => (
            <rect key={angle} y="-1.25" height="2.5" rx="1.25" transform={`rotate(${angle})`} />
          ))}
        </g>
      </svg>
      <div class={css.badge}>
        <small>{translate('pkRoundLeader')}</small>
        <span>
          {round.winnerLabel}
          <b style={{ color: scoreColors.find(([from]) => round.winnerScore >= from)?.[1] }}>
            {roundHalfAway(round.winnerScore * 100)}
          </b>
        </span>
      </div>
    </div>
  );
}
