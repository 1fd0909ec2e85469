import { integerIn, numberIn, type Stored, textIn } from '../../platform/json_fields';
import { percent } from '../../platform/rounding';

/** One player of a match. Slots count from 0. */
export interface PkPlayerSummary {
  readonly slot: number;
  readonly label: string;
  readonly color: string;
  /** 0..1; `percent(player.score)` is what people see. */
  readonly score: number;
  readonly roundWins: number;
  readonly inFrame: boolean;
  /** For most of the match. */
  readonly wasAway?: boolean;
}

/** One decided round; stored as it is. */
export interface PkRoundRecord {
  /** Counts from 1. */
  readonly roundId: number;
  readonly winnerSlot: number;
  readonly winnerLabel: string;
  /** 0..1 */
  readonly winnerScore: number;
  /** How far the runner-up was behind, or the whole score if nobody else qualified. */
  readonly margin: number;
  /** Where the reference video stood. */
  readonly targetTimeMs: number;
}

/** The winner of the round just decided, shown once. */
export interface PkRoundHighlight extends Pick<
  PkRoundRecord,
  'roundId' | 'winnerSlot' | 'winnerLabel' | 'winnerScore'
> {
  readonly color: string;
}

export interface PkSessionSummary {
  /** In the order of their slots. */
  readonly players: readonly PkPlayerSummary[];
  readonly totalRounds: number;
  readonly overallScorePercent: number;
  readonly rounds: readonly PkRoundRecord[];
  readonly playerCount: number;
}

const slotColors = ['#ff8b51', '#57b0ff', '#3dee9b', '#c6a9ff'];

export function slotColor(slot: number): string {
  return slotColors.at(slot % slotColors.length)!;
}

/** Most rounds won first, then the highest score. */
export function rankedPlayers({ players }: PkSessionSummary): PkPlayerSummary[] {
  return players.toSorted((a, b) => b.roundWins - a.roundWins || b.score - a.score);
}

/** A child beside an adult may stand there all the time and not be found once. */
export const wasSeen = ({ inFrame, score, roundWins }: PkPlayerSummary) => inFrame || score > 0 || roundWins > 0;

/** Scores that look the same are a draw. Nobody wins against people who weren't there, nor by coming for a moment. */
export function winnerOf(summary: PkSessionSummary): PkPlayerSummary | 'draw' | undefined {
  const [first, second] = rankedPlayers(summary).filter((player) => wasSeen(player) && !player.wasAway);
  if (!first || !second) return undefined;
  const isDraw = first.roundWins === second.roundWins && percent(first.score) === percent(second.score);
  return isDraw ? 'draw' : first;
}

export function hasPkData({ players, rounds }: PkSessionSummary): boolean {
  return rounds.length > 0 || players.some((player) => player.score > 0 || player.roundWins > 0);
}

export function pkPlayerToJson({ slot, label, score, roundWins, inFrame, wasAway }: PkPlayerSummary) {
  return { slot, label, scorePercent: percent(score), roundWins, inFrame, ...(wasAway && { wasAway }) };
}

/** Throws if a number is none, like the reader below. */
export function pkPlayerFromJson(json: Stored<ReturnType<typeof pkPlayerToJson>>, color: string): PkPlayerSummary {
  return {
    slot: integerIn(json, 'slot'),
    label: textIn(json.label),
    color,
    score: numberIn(json, 'scorePercent') / 100,
    roundWins: integerIn(json, 'roundWins'),
    inFrame: json.inFrame === true,
    ...(json.wasAway === true && { wasAway: true }),
  };
}

export function pkRoundFromJson(json: Stored<PkRoundRecord>): PkRoundRecord {
  return {
    roundId: integerIn(json, 'roundId'),
    winnerSlot: integerIn(json, 'winnerSlot'),
    winnerLabel: textIn(json.winnerLabel),
    winnerScore: numberIn(json, 'winnerScore'),
    margin: numberIn(json, 'margin'),
    targetTimeMs: integerIn(json, 'targetTimeMs'),
  };
}
