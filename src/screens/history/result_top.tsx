import { Fragment } from 'preact';
import { durationValue } from '../../l10n/ko_date_time_util';
import { translate, translateWithParams } from '../../l10n/translate';
import { type PkPlayerSummary, type PkSessionSummary, slotColor, wasSeen } from '../../pose/record/pk_session_summary';
import { DarkCard, WhiteCard } from '../shared/cards';
import {
  type MatchResult,
  pkHeadline,
  pkName,
  pkPlayers,
  pkScore,
  pkWinsLine,
  type SettlementData,
  type TrainingResult,
} from './settlement_data';
import { Medal, warmMedal } from './settlement_parts';
import css from './result_top.module.css';

/** What a score from 0 to 100 deserves to hear */
export function verdict(scorePercent: number): string {
  if (scorePercent >= 90) return translate('settlementVerdictTop');
  if (scorePercent >= 80) return translate('settlementVerdictGood');
  return translate(scorePercent >= 65 ? 'settlementVerdictFair' : 'settlementVerdictStart');
}

interface Figure {
  value: number | string;
  unit: string;
  label: string;
}

/** The figures beside the score. Those that weren't measured are left out. */
export function figuresOf(data: SettlementData): Figure[] {
  const duration = { ...durationValue(data.durationSec), label: translate('settlementDuration') };
  if (data.kind === 'match') {
    const rounds = { unit: translate('settlementRoundUnit'), label: translate('settlementRoundCount') };
    return [
      ...(data.durationSec > 0 ? [duration] : []), // Early matches have none.
      ...(data.pk ? [{ value: data.pk.totalRounds, ...rounds }] : []),
    ];
  }
  const { kcal, matchPercent } = data;
  return [
    ...(kcal === undefined ? [] : [{ value: kcal, unit: 'kcal', label: translate('settlementKcal') }]),
    duration,
    ...(matchPercent === undefined ? [] : [{ value: matchPercent, unit: '%', label: translate('settlementMatched') }]),
  ];
}

export const ResultTop = ({ data }: { data: TrainingResult }) => (
  <DarkCard class={css.card}>
    <p class={css.kind}>{translate('settlementScoreTitle')}</p>
    <p class={css.score}>
      <strong class={css.shining}>{data.scorePercent}</strong> {translate('settlementOf100')}
    </p>
    <p class={css.verdict}>{verdict(data.scorePercent)}</p>
    <Figures of={data} />
    <Medal size={52} colors={warmMedal} />
  </DarkCard>
);

export const PkResultTop = ({ data }: { data: MatchResult }) => (
  <DarkCard class={css.card}>
    <p class={css.kind}>{translate('settlementMatchTitle')}</p>
    {data.pk ? (
      <>
        <h2 class={`${css.headline} ${css.shining}`}>{pkHeadline(data.pk)}</h2>
        <PkPlayersRow pk={data.pk} />
      </>
    ) : (
      <p class={css.verdict}>{translate('settlementUnreadable')}</p>
    )}
    <Figures of={data} />
    <Medal size={52} colors={warmMedal} />
  </DarkCard>
);

function Figures({ of }: { of: SettlementData }) {
  const figures = figuresOf(of);
  return figures.length === 0 ? null : (
    <dl class={css.figures}>
      {figures.map(({ value, unit, label }) => (
        <div key={label}>
          <dt>{label}</dt>
          <dd>
            {value} <small>{unit}</small>
          </dd>
        </div>
      ))}
    </dl>
  );
}

/** Written in `--main`; what matters less in `--soft`. */
export const PkPlayersRow = ({ pk }: { pk: PkSessionSummary }) => (
  <div class={css.players}>
    {pkPlayers(pk).map((player, index) => (
      <Fragment key={player.slot}>
        {index > 0 && <i>VS</i>}
        <PkPlayerTile player={player} />
      </Fragment>
    ))}
  </div>
);

function PkPlayerTile({ player }: { player: PkPlayerSummary }) {
  const { slot, color, roundWins } = player;
  return (
    <div class={css.player} style={{ '--player': color }}>
      <b>{pkName(slot)}</b>
      <p>
        <strong>{pkScore(player)}</strong> {translate('scoreUnit')}
      </p>
      <p>
        {wasSeen(player) ? translateWithParams('settlementLed', { count: roundWins }) : translate('settlementNotSeen')}
      </p>
    </div>
  );
}

/** Who won which round */
export const PkRoundsCard = ({ pk }: { pk: PkSessionSummary }) => (
  <WhiteCard class={css.rounds}>
    {pk.rounds.length > 0 && (
      <ol>
        {pk.rounds.map(({ winnerSlot }, index) => (
          <li key={index} style={{ background: slotColor(winnerSlot) }} title={pkName(winnerSlot)}>
            {index + 1}
          </li>
        ))}
      </ol>
    )}
    <p>{pkWinsLine(pk)}</p>
  </WhiteCard>
);
