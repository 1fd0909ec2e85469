import { formatVideoMs } from '../../../l10n/ko_date_time_util';
import { translate, translateWithParams } from '../../../l10n/translate';
import { TintedIcon } from '../../../ui/tinted_icon';
import { useSize } from '../../shared/use_size';
import { type HudContent, hudContent } from '../hud_content';
import { cueOf, displayedScore } from '../hud_cue';
import type { TrainingParts } from '../training_controller';
import { ComboBurst } from './combo_burst';
import { HudToolbar } from './hud_toolbar';
import { MetricColumn } from './metric_column';
import { metricsLayout } from './metrics_layout';
import { PkRoundWinnerOverlay } from './pk_round_winner_overlay';
import { ScoreBlock } from './score_block';
import { StepBar } from './step_bar';
import css from './hud.module.css';

/** Scores, actions and buttons over the picture during a session. */
export function HudLayer({ training }: { training: TrainingParts }) {
  const [room, size] = useSize();
  return (
    <div class={css.hud} ref={room}>
      {size && <FollowAlongHud hud={hudContent(training)} height={size.height} />}
    </div>
  );
}

function FollowAlongHud({ hud, height }: { hud: HudContent; height: number }) {
  const { alert, players, roundWon } = hud;
  const { top, cardHeight, gap } = metricsLayout(height);
  return (
    <>
      <Heading hud={hud} />
      <ScoreBlock hud={hud} />
      <div class={css.cue}>
        <CueLine hud={hud} />
      </div>
      <div class={css.metrics} style={{ top: `${top}px`, gap: `${gap}px`, '--card': `${cardHeight}px` }}>
        <MetricColumn hud={hud} />
      </div>
      {alert?.text && (
        <p class={css.correction}>
          <TintedIcon name="ui_close" size="18px" />
          <span>{alert.text}</span>
        </p>
      )}
      <div class={css.actions}>
        <Action caption={translate('hudNow')} name={hud.nowAction} />
        <Action caption={translate('hudNext')} name={hud.nextAction} />
      </div>
      <StepBar hud={hud} />
      <HudToolbar hud={hud} />
      {players?.length && roundWon?.isNewWinner ? (
        <PkRoundWinnerOverlay key={roundWon.roundId} round={roundWon} playerCount={players.length} height={height} />
      ) : null}
    </>
  );
}

const Heading = ({ hud: { title, positionMs } }: { hud: HudContent }) => (
  <header class={css.heading}>
    <h1>{title}</h1>
    <small>{translate('hudTrained')}</small>
    <strong>{formatVideoMs(positionMs)}</strong>
  </header>
);

function CueLine({ hud }: { hud: HudContent }) {
  const cue = cueOf(hud);
  if (!cue) return null;
  if (cue.kind === 'combo') return <ComboBurst {...cue.combo} />;
  if (cue.kind !== 'formCheck') return <p class={css[cue.kind]}>{cue.text}</p>;
  const { name: joint, degrees } = cue.alert;
  const deviation = translateWithParams('hudJointOffBy', { joint, degrees });
  return (
    <div class={css.formCheck}>
      <strong>{translate('hudFormCheck')}</strong>
      <p>{translateWithParams('hudFormScore', { deviation, score: displayedScore(hud) })}</p>
    </div>
  );
}

const Action = ({ caption, name }: { caption: string; name: string }) =>
  name ? (
    <p>
      <small>{caption}</small>
      <span>{name}</span>
    </p>
  ) : null;
