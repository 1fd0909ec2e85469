import { translate, translateWithParams } from '../../l10n/translate';
import { percent } from '../../platform/rounding';
import {
  type PkPlayerSummary,
  type PkRoundRecord,
  type PkSessionSummary,
  rankedPlayers,
  wasSeen,
  winnerOf,
} from '../../pose/record/pk_session_summary';
import type { TrainingSessionDetail } from '../../pose/record/training_session_record';
import { effectiveAiSummary, isPkRx } from '../../pose/record/training_session_view';
import { summaryFromRx } from '../../report/pk_training_report';
import { ReportCard, scoreColour, SummaryCard, TagChip } from './report_parts';
import css from './pk_report_detail_section.module.css';

const listedRounds = 12;

/** The whole report of a match. Of other trainings it shows nothing. */
export function PkReportDetailSection({ detail }: { detail: TrainingSessionDetail }) {
  const { rxReport } = detail;
  if (!rxReport || !isPkRx(rxReport)) return null;
  const match = summaryFromRx(rxReport);
  const aiSummary = effectiveAiSummary(detail);
  const recap = detail.localSummary.trim();
  return (
    <div class={css.section}>
      <HeroCard detail={detail} match={match} />
      {match && winnerOf(match) && <RankingCard match={match} />}
      {match && match.rounds.length > 0 && <RoundTimelineCard rounds={match.rounds} />}
      {aiSummary && aiSummary !== recap && <SummaryCard title={translate('aiSummary')} by="ai" text={aiSummary} />}
      {recap && <SummaryCard title={translate('pkRecapSummary')} by="phone" text={recap} />}
    </div>
  );
}

function HeroCard({ detail, match }: { detail: TrainingSessionDetail; match: PkSessionSummary | undefined }) {
  const champion = match && winnerOf(match);
  return (
    <ReportCard class={css.hero} style={{ '--accent': scoreColour(detail.averageScore) }}>
      <strong class={css.score}>{detail.scorePercent}</strong>
      <div>
        <p class={css.tags}>
          <TagChip label={translate('pkReportTypeTag')} isHighlighted />
          {match && match.playerCount > 0 && (
            <TagChip label={translateWithParams('pkPlayerCountLabel', { count: match.playerCount })} />
          )}
        </p>
        <h2>{detail.videoTitle || translate('untitledCourse')}</h2>
        <p>{translate(match ? 'pkAvgScoreHint' : 'settlementUnreadable')}</p>
        {champion && (
          <p class={css.champion}>
            {champion === 'draw'
              ? translate('settlementDraw')
              : translateWithParams('pkChampionLine', { wins: champion.roundWins, name: champion.label })}
          </p>
        )}
        {match && match.totalRounds > 0 && <p>{translateWithParams('pkReportRounds', { count: match.totalRounds })}</p>}
      </div>
    </ReportCard>
  );
}

const RankingCard = ({ match }: { match: PkSessionSummary }) => (
  <ReportCard class={css.card}>
    <h2>{translate('pkReportRankingTitle')}</h2>
    <ol>
      {rankedPlayers(match)
        .filter(wasSeen)
        .map((player, index) => (
          <RankRow key={player.slot} rank={index + 1} player={player} />
        ))}
    </ol>
  </ReportCard>
);

const medalColours = ['#ffd54f', '#b0bec5', '#cd7f32'];

const RankRow = ({ rank, player }: { rank: number; player: PkPlayerSummary }) => (
  <li class={css.player} style={{ '--player': player.color, '--medal': medalColours[rank - 1] ?? '#8a8580' }}>
    <b>{rank}</b>
    <span>{player.label}</span>
    <strong>{translateWithParams('reportScore', { score: percent(player.score) })}</strong>
    <em>{translateWithParams('pkRoundWinsLabel', { wins: player.roundWins })}</em>
  </li>
);

/** Of a long match only how it ended */
const RoundTimelineCard = ({ rounds }: { rounds: readonly PkRoundRecord[] }) => (
  <ReportCard class={css.card}>
    <h2>{translate('pkRoundTimelineTitle')}</h2>
    <ol class={css.rounds}>
      {rounds.slice(-listedRounds).map(({ roundId, winnerScore, winnerLabel }) => (
        <li key={roundId}>
          {translateWithParams('pkRoundWinLine', { round: roundId, score: percent(winnerScore), name: winnerLabel })}
        </li>
      ))}
    </ol>
  </ReportCard>
);
