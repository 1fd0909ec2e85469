import type { MultiPlayerScoreEntry } from '../../detection/multi_player_preview_scorer';
import { type MessageKey, translate } from '../../l10n/translate';
import { percent } from '../../platform/rounding';
import type { HudContent } from './hud_content';

type Cue =
  | { kind: 'prompt' | 'hint'; text: string }
  | { kind: 'formCheck'; alert: NonNullable<HudContent['alert']> }
  | { kind: 'combo'; combo: HudContent['combo'] };

/** The one thing that the HUD says just now, the most urgent first. */
export function cueOf(hud: HudContent): Cue | undefined {
  const { alert, combo, secondsLeft, restSecondsLeft, statusHint } = hud;
  if (secondsLeft !== undefined) return undefined;
  if (restSecondsLeft === undefined) {
    const prompt = promptOf(hud);
    if (prompt) return { kind: 'prompt', text: translate(prompt) };
    if (alert) return { kind: 'formCheck', alert };
    if (combo.count >= 2) return { kind: 'combo', combo };
  }
  return displayedScore(hud) < 1 && statusHint ? { kind: 'hint', text: statusHint } : undefined;
}

function promptOf({ isUserMissing, isUserStill, hasAmplitudeDropped }: HudContent): MessageKey | undefined {
  if (isUserMissing) return 'hudStepBack';
  if (isUserStill) return 'hudKeepMoving';
  return hasAmplitudeDropped ? 'hudGoBigger' : undefined;
}

/** From 0 to 100: the person's score, or that of the player who leads. */
export const displayedScore = ({ players, score }: Pick<HudContent, 'players' | 'score'>) =>
  percent(players ? (leaderOf(players)?.score ?? 0) : score);

/** Nobody who has left the picture leads. */
export function leaderOf(players: readonly MultiPlayerScoreEntry[]): MultiPlayerScoreEntry | undefined {
  return players.filter(({ inFrame, score }) => inFrame && score > 0).toSorted((a, b) => b.score - a.score)[0];
}
