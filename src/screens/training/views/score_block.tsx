import type { ComponentChildren } from 'preact';
import type { MultiPlayerScoreEntry } from '../../../detection/multi_player_preview_scorer';
import { translate, translateWithParams } from '../../../l10n/translate';
import type { HudContent } from '../hud_content';
import { displayedScore, leaderOf } from '../hud_cue';
import { ScoreRing } from './score_ring';
import css from './score_block.module.css';

const grades: [from: number, grade: string][] = [
  [95, 'S+'],
  [90, 'S'],
  [80, 'A'],
  [70, 'B'],
  [1, 'C'],
];

/** The ring with the score, or with the seconds that are left of a countdown or a rest. */
export function ScoreBlock({ hud }: { hud: HudContent }) {
  const { players, alert } = hud;
  const leader = players && leaderOf(players);
  return (
    <section class={css.block} data-alert={alert !== undefined}>
      {players ? (
        <ScoreRing value={leader?.score ?? 0} color={leader?.color} />
      ) : (
        <ScoreRing value={hud.formScore} secondary={hud.steadyScore} isAlert={alert !== undefined} />
      )}
      <Middle hud={hud} leader={leader} />
    </section>
  );
}

function Middle({ hud, leader }: { hud: HudContent; leader: MultiPlayerScoreEntry | undefined }) {
  const { restSecondsLeft, secondsLeft, players, alert } = hud;
  if (restSecondsLeft !== undefined) {
    return (
      <Figure label={translate('restLabel')} number={restSecondsLeft} look="rest">
        {hud.onSkipRest && (
          <button type="button" class={css.skip} onClick={hud.onSkipRest}>
            {translate('skipRest')}
          </button>
        )}
      </Figure>
    );
  }
  if (secondsLeft !== undefined) return <Figure label={translate('prepare')} number={secondsLeft} look="countdown" />;

  const score = displayedScore(hud);
  const grade = players ? undefined : grades.find(([from]) => score >= from)?.[1];
  return (
    <Figure label={labelOf(players, leader)} number={score} unit={translate('hudPoints')}>
      {alert ? (
        <span class={css.off}>▼ {translateWithParams('hudJointOff', { joint: alert.name })}</span>
      ) : (
        grade && <span class={css.grade}>{grade}</span>
      )}
    </Figure>
  );
}

const Figure = ({
  label,
  number,
  unit,
  look,
  children,
}: {
  label: string;
  number: number;
  unit?: string;
  look?: 'rest' | 'countdown';
  children?: ComponentChildren;
}) => (
  <>
    <span class={css.label}>{label}</span>
    <span class={css.number} data-look={look}>
      {number}
      {unit ? <small>{unit}</small> : null}
    </span>
    {children}
  </>
);

function labelOf(players: HudContent['players'], leader: MultiPlayerScoreEntry | undefined) {
  if (!players) return translate('hudScore');
  // Nobody is ahead of people who aren't seen.
  const isContest = players.every(({ inFrame }) => inFrame);
  return leader && isContest ? translateWithParams('hudLeads', { name: leader.label }) : translate('hudMatch');
}
