import { translate, translateWithParams } from '../l10n/translate';
import { integerIn, isJsonMap, type JsonMap, mapsIn } from '../platform/json_fields';
import { logError } from '../platform/log';
import { clamp } from '../platform/numbers';
import { percent, roundHalfAway } from '../platform/rounding';
import {
  hasPkData,
  pkPlayerFromJson,
  pkPlayerToJson,
  pkRoundFromJson,
  type PkSessionSummary,
  rankedPlayers,
  slotColor,
  wasSeen,
  winnerOf,
} from '../pose/record/pk_session_summary';
import type { RxReport } from '../pose/record/rx_report';
import { type AiQuestion, analyzeLanguageEnvelope, type AnswerLanguage } from '../voice/ai_question';
import { type AiResult, aiText, plainReply, tryParseAiJson } from '../voice/ai_reply';
import { withContent } from './rx_content';

const pkSchema = 'Tarvex_pk_v1';

/** What is known of a match when it ends. */
interface PkMatch {
  readonly summary: PkSessionSummary;
  /** The recap that `compose` wrote. */
  readonly localSummary: string;
  readonly videoTitle: string;
}

/** The match in a few lines, in the current language. */
export function compose(summary: PkSessionSummary): string {
  const winner = winnerOf(summary);
  if (!winner || !hasPkData(summary)) return translate('pkReportNoData');

  const lines = [
    winner === 'draw'
      ? translate('settlementDraw')
      : translateWithParams('pkReportHeadline', { wins: winner.roundWins, name: winner.label }),
  ];
  if (summary.totalRounds > 0) lines.push(translateWithParams('pkReportRounds', { count: summary.totalRounds }));
  lines.push(translate('pkReportRankingTitle'));
  const ranking = rankedPlayers(summary).filter(wasSeen);
  for (const [index, { label, score, roundWins }] of ranking.entries()) {
    const figures = { rank: index + 1, score: percent(score), wins: roundWins };
    lines.push(translateWithParams('pkReportRankingLine', { ...figures, name: label }));
  }

  const [champion, runnerUp] = ranking;
  const isClose = runnerUp!.inFrame && champion!.roundWins - runnerUp!.roundWins <= 1;
  const verdict = champion!.roundWins < 3 ? 'pkReportEncourage' : 'pkReportDominant';
  return [...lines, translate(isClose ? 'pkReportCloseMatch' : verdict)].join('\n');
}

/** One line for each player who was there. */
export function scoreBreakdownLines({ players }: PkSessionSummary): string[] {
  return players
    .filter(({ inFrame, score }) => inFrame || score > 0)
    .map(({ label, score }) => translateWithParams('pkReportPlayerScore', { score: percent(score), name: label }));
}

/** The report that is stored with a match. */
export function buildRxReport({ summary, localSummary, videoTitle }: PkMatch): RxReport {
  return {
    schema: pkSchema,
    reportType: 'pk_recap',
    mode: 'pk',
    dataMode: 'pk_session',
    source: 'local',
    localSummary,
    summary: localSummary,
    overallScorePercent: summary.overallScorePercent,
    totalRounds: summary.totalRounds,
    playerCount: summary.playerCount,
    ...(videoTitle.trim() && { videoTitle: videoTitle.trim() }),
    players: summary.players.map(pkPlayerToJson),
    roundHighlights: summary.rounds,
    pkSession: buildPkSessionContext(summary),
  };
}

/** Asks the AI to tell the match. */
export function question({ summary, localSummary, videoTitle }: PkMatch, answer: AnswerLanguage): AiQuestion {
  return {
    instruction:
      'Write a fun PK session recap JSON from pkSession data. No pose coaching. ' +
      'Fields: speakSummary, summary, pkRecap. User-facing strings must follow context.language / locale.',
    context: {
      ...analyzeLanguageEnvelope(answer),
      dataMode: 'pk_session',
      outputSchema: pkSchema,
      reportType: 'pk_recap',
      pkSession: buildPkSessionContext(summary),
      ...(localSummary.trim() && { pkLocalSummary: localSummary.trim() }),
      ...(videoTitle.trim() && { videoTitle: videoTitle.trim() }),
      reportRules: [
        'Write user-facing strings in the language indicated by context.language / locale.',
        'This is a local multiplayer PK recap, NOT pose diagnosis.',
        'Write competitive, fun commentary: ranking, round leads, close match or domination.',
        'Do NOT mention joint angles, compensations, or medical advice.',
        'Return one JSON: speakSummary (2-4 short sentences), summary (3-6 sentences), pkRecap (optional tagline).',
      ],
    },
  };
}

function buildPkSessionContext(summary: PkSessionSummary): JsonMap {
  return {
    overallScorePercent: summary.overallScorePercent,
    totalRounds: summary.totalRounds,
    playerCount: summary.playerCount,
    ranking: rankedPlayers(summary).map((player, index) => ({ rank: index + 1, ...pkPlayerToJson(player) })),
    roundHighlights: summary.rounds.map(({ roundId, winnerScore, margin, winnerSlot, winnerLabel, targetTimeMs }) => ({
      round: roundId,
      winnerSlot,
      winnerLabel,
      winnerScorePercent: roundHalfAway(winnerScore * 100),
      marginPercent: roundHalfAway(margin * 100),
      targetTimeMs,
    })),
  };
}

/** Merges the AI's reply into the report of a match. A reply that can't be used leaves the report as it is. */
export function resolveAiResult(reply: string, rx: RxReport): AiResult {
  const json = tryParseAiJson(reply);
  const texts = json
    ? { speakSummary: aiText(json.speakSummary), summary: aiText(json.summary), pkRecap: aiText(json.pkRecap) }
    : { speakSummary: plainReply(reply), summary: plainReply(reply) };
  const given = withContent(texts);
  if (Object.keys(given).length === 0) return { summary: '', report: rx, speak: displaySpeakText(rx) };

  const merged: RxReport = { ...rx, source: json ? 'ai+local' : 'ai_text', ...given };
  const speak = aiText(merged.speakSummary) || aiText(merged.summary);
  return { summary: aiText(merged.summary) || speak, report: { ...merged, speakSummary: speak }, speak };
}

/** What is spoken and shown of the report of a match. */
export function displaySpeakText({ speakSummary, summary, localSummary }: RxReport): string {
  return aiText(speakSummary) || aiText(summary) || aiText(localSummary);
}

/** The match as its stored report has it. Nothing if a number in it is none: a guess would name the wrong winner. */
export function summaryFromRx(rx: RxReport): PkSessionSummary | undefined {
  try {
    return readSummary(rx);
  } catch (error) {
    logError('PkTrainingReport', error);
    return undefined;
  }
}

function readSummary(rx: RxReport): PkSessionSummary {
  // Players without a slot have that of their place in the list, in which something unreadable may stand before them.
  const players = (Array.isArray(rx.players) ? rx.players : []).flatMap((player: unknown, index) => {
    if (!isJsonMap(player)) return [];
    const slot = player.slot == null ? index : integerIn(player, 'slot');
    return [pkPlayerFromJson({ ...player, slot }, slotColor(slot))];
  });
  const rounds = mapsIn(rx.roundHighlights).map(pkRoundFromJson);
  return {
    players,
    rounds,
    totalRounds: rx.totalRounds == null ? rounds.length : integerIn(rx, 'totalRounds'),
    overallScorePercent: clamp(integerIn(rx, 'overallScorePercent'), 0, 100),
    playerCount: rx.playerCount == null ? players.length : integerIn(rx, 'playerCount'),
  };
}
