import { translate, translateWithParams } from '../../l10n/translate';
import { isJsonMap, mapsIn, type Stored } from '../../platform/json_fields';
import { percent, roundHalfAway } from '../../platform/rounding';
import { type PkPlayerSummary, type PkSessionSummary, wasSeen, winnerOf } from '../../pose/record/pk_session_summary';
import type { TrainingSessionDetail } from '../../pose/record/training_session_record';
import { displaySummary, isPkRx } from '../../pose/record/training_session_view';
import { summaryFromRx } from '../../report/pk_training_report';
import type { WorstFrame } from '../../report/settlement_frames';
import { type ActionGroup, axesOf } from '../../report/training_settlement';

type Axes = ReadonlyMap<string, number>;

interface Session {
  readonly title: string;
  readonly startedAt: number;
  readonly scorePercent: number;
  readonly durationSec: number;
  /** May be `''`. */
  readonly summary: string;
}

/** What cards and poster show of a session of one person. */
export interface TrainingResult extends Session {
  readonly kind: 'training';
  readonly kcal: number | undefined;
  readonly matchPercent: number | undefined;
  readonly axes: Axes;
  /** Those of the last training of the same lesson; empty if there is none. */
  readonly prevAxes: Axes;
  readonly worstFrame: Stored<WorstFrame> | undefined;
  readonly actionGroups: readonly Stored<ActionGroup>[];
}

export interface MatchResult extends Session {
  readonly kind: 'match';
  /** Missing if the stored match can't be read. */
  readonly pk: PkSessionSummary | undefined;
}

export type SettlementData = TrainingResult | MatchResult;

export function settlementData(detail: TrainingSessionDetail, prevAxes: Axes = new Map()): SettlementData {
  const { videoTitle, startedAt, scorePercent, durationSec, rxReport = {} } = detail;
  const title = videoTitle || translate('settlementUntitled');
  const session = { title, startedAt, scorePercent, durationSec, summary: displaySummary(detail) };
  if (isPkRx(rxReport)) return { kind: 'match', ...session, pk: summaryFromRx(rxReport) };

  const { kcal, matchPercent, worstFrame, actionGroups } = rxReport;
  return {
    kind: 'training',
    ...session,
    kcal: figure(kcal),
    matchPercent: figure(matchPercent),
    axes: axesOf(rxReport),
    prevAxes,
    worstFrame: isJsonMap(worstFrame) ? worstFrame : undefined,
    actionGroups: mapsIn(actionGroups),
  };
}

const figure = (value: unknown) => (typeof value === 'number' ? roundHalfAway(value) : undefined);

/** P1 */
export const pkName = (slot: number) => `P${slot + 1}`;

export const pkPlayers = ({ players }: PkSessionSummary): PkPlayerSummary[] =>
  players.toSorted((a, b) => a.slot - b.slot);

/** P1 领先 3 轮 · P2 领先 1 轮 */
export const pkWinsLine = (pk: PkSessionSummary) =>
  pkPlayers(pk)
    .map(({ slot, roundWins }) => translateWithParams('settlementWins', { name: pkName(slot), count: roundWins }))
    .join(' · ');

/** What a player who was never seen would have scored, nobody knows. */
export const pkScore = (player: PkPlayerSummary) => (wasSeen(player) ? percent(player.score) : '--');

/** P1 82 分 / P2 75 分 */
export const pkScoreLine = (pk: PkSessionSummary) =>
  pkPlayers(pk)
    .map((player) => translateWithParams('settlementScore', { name: pkName(player.slot), score: pkScore(player) }))
    .join(' / ');

/** Who won */
export function pkHeadline(pk: PkSessionSummary): string {
  const winner = winnerOf(pk);
  if (!winner) return translate('settlementTwoPlayers');
  if (winner === 'draw') return translate('settlementDraw');
  return translateWithParams('settlementWinner', { name: pkName(winner.slot) });
}
