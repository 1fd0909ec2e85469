import type { ComponentChildren } from 'preact';
import type { MultiPlayerScoreEntry } from '../../../detection/multi_player_preview_scorer';
import { translate, translateWithParams } from '../../../l10n/translate';
import { clamp } from '../../../platform/numbers';
import { percent } from '../../../platform/rounding';
import { TintedIcon } from '../../../ui/tinted_icon';
import type { HudContent } from '../hud_content';
import css from './metric_column.module.css';

const green = '#2bd98a, #5bf0b0';
const red = '#dd2f3b, #ff8a93';
const amber = '#ffb03a, #ffd27a';

/** How well the person moves, as three cards; or one card for each player of a match. */
export function MetricColumn({ hud }: { hud: HudContent }) {
  const { players, roundWon, kcal } = hud;
  if (players) {
    return (
      <>
        {players.map((player, slot) => (
          <PlayerCard key={slot} player={player} isWinner={roundWon?.winnerSlot === slot} />
        ))}
      </>
    );
  }
  const form = percent(hud.formScore);
  const steady = percent(hud.steadyScore);
  const isAlert = hud.alert !== undefined;
  return (
    <>
      <Card
        icon="ui_arms_up"
        color={isAlert ? '#ff7a84' : '#57b0ff'}
        caption={translate('hudForm')}
        share={form / 100}
        fill={isAlert ? red : green}
      >
        {form}
        <small>%</small>
      </Card>
      <Card icon="ui_target" color="#3dee9b" caption={translate('hudSteady')} share={steady / 100} fill={green}>
        {steady}
        <small>%</small>
      </Card>
      <Card
        icon="calories"
        color="#ffb03a"
        caption={translate('hudKcal')}
        share={kcal === undefined ? 0 : hud.kcalProgress}
        fill={amber}
      >
        {kcal ?? '--'}
      </Card>
    </>
  );
}

function PlayerCard({ player, isWinner }: { player: MultiPlayerScoreEntry; isWinner: boolean }) {
  const { label: name, color, score, inFrame } = player;
  const leads = isWinner && `${name} · ${translate('pkRoundLeader')}`;
  return (
    <Card
      icon="ui_person"
      color={color}
      caption={inFrame ? leads || name : translateWithParams('hudNotSeen', { name })}
      share={inFrame ? score : 0}
      fill={`color-mix(in srgb, ${color} 70%, transparent), ${color}`}
      isWinner={isWinner}
    >
      {inFrame ? percent(score) : '--'}
      {inFrame ? <small>{translate('hudPoints')}</small> : null}
    </Card>
  );
}

interface CardProps {
  icon: string;
  color: string;
  caption: string;
  /** How full its bar is, from 0 to 1. */
  share: number;
  /** The colours of the bar. */
  fill: string;
  isWinner?: boolean;
  children: ComponentChildren;
}

const Card = ({ icon, color, caption, share, fill, isWinner = false, children }: CardProps) => (
  <div class={css.card} style={{ '--color': color, '--fill': fill }} data-winner={isWinner}>
    <TintedIcon name={icon} size="20px" class={css.icon} />
    <span class={css.caption}>{caption}</span>
    <span class={css.value}>{children}</span>
    <i class={css.bar}>
      <i style={{ width: `${percent(clamp(share))}%` }} />
    </i>
  </div>
);
