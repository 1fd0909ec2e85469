import type { Ref } from 'preact';
import { translate, translateWithParams } from '../../l10n/translate';
import { settings } from '../../platform/settings';
import { QrCode } from '../../ui/qr_code';
import { AxesView } from '../shared/axes_view';
import { WhiteCard } from '../shared/cards';
import type { CheckinStats } from './checkin_stats';
import type { PosterChoices } from './poster_choices';
import { templates } from './poster_templates';
import { figuresOf, PkPlayersRow, PkRoundsCard, verdict } from './result_top';
import { pkHeadline, type SettlementData } from './settlement_data';
import { Icon, limeMedal, Medal, Sec, SessionName } from './settlement_parts';
import { AdviceCard, FrameCompare } from './training_cards';
import css from './poster.module.css';

interface Props {
  data: SettlementData;
  checkin: CheckinStats | undefined;
  choices: PosterChoices;
  view: Ref<HTMLElement>;
}

/** What others get to see of a session: nothing that wasn't chosen, and never a picture of the camera. */
export function Poster({ data, checkin, choices, view }: Props) {
  const shared = choices.sharedParts.value;
  const isMatch = data.kind === 'match';
  return (
    <article ref={view} class={css.poster}>
      <header>
        <h1>{translate(isMatch ? 'settlementMatchReport' : 'trainingReport')}</h1>
        <SessionName of={data} />
      </header>
      <Hero data={data} choices={choices} />

      {!isMatch && shared.has('radar') && data.axes.size > 0 && (
        <>
          <Sec title={translate('settlementAbilities')} />
          <WhiteCard class={css.card}>
            <AxesView axes={data.axes} prev={data.prevAxes} />
          </WhiteCard>
        </>
      )}
      {!isMatch && shared.has('frame') && data.worstFrame && (
        <>
          <Sec title={translate('settlementFrame')} subtitle={translate('posterFrameHint')} />
          <FrameCompare frame={data.worstFrame} userLabel={translate('settlementFrameMe')} />
        </>
      )}
      {isMatch && shared.has('rounds') && data.pk && data.pk.totalRounds > 0 && (
        <>
          <Sec title={translate('settlementRounds')} />
          <PkRoundsCard pk={data.pk} />
        </>
      )}
      {shared.has('checkin') && checkin && (
        <>
          <Sec title={translate('posterCheckin')} />
          <CheckinCard checkin={checkin} />
        </>
      )}
      {shared.has('advice') && data.summary && (
        <>
          <Sec title={translate(isMatch ? 'settlementMatchAdvice' : 'settlementAdvice')} />
          <AdviceCard text={data.summary} />
        </>
      )}

      <footer>
        <span class={css.code}>
          <QrCode text={settings.downloadAddress} />
        </span>
        <b>{translateWithParams('posterDownload', { app: translate('appDisplayName') })}</b>
        <p>{translate('posterDownloadHint')}</p>
      </footer>
      <p class={css.disclaimer}>{translate('posterDisclaimer')}</p>
    </article>
  );
}

function Hero({ data, choices }: Pick<Props, 'data' | 'choices'>) {
  const { look, hero } = templates[choices.templateIndex.value]!;
  const { slogan } = templates[choices.sloganIndex.value]!;
  const hasScore = choices.sharedParts.value.has('score');
  return (
    <section class={css.hero} data-look={look} style={{ background: hero }}>
      <p class={css.brand}>
        <Icon name="ui_sparkle" size={11} />
        {translate('posterBrand')}
      </p>
      {hasScore && look === 'honour' && <Medal size={56} colors={limeMedal} />}
      {look === 'quote' && <blockquote class={css.words}>{translate(slogan)}</blockquote>}
      {hasScore && <Result data={data} />}
      {look !== 'quote' && <blockquote class={css.slogan}>{translate(slogan)}</blockquote>}
    </section>
  );
}

const Result = ({ data }: Pick<Props, 'data'>) => (
  <>
    {data.kind === 'match' ? (
      <>
        <h2>{data.pk ? pkHeadline(data.pk) : translate('settlementUnreadable')}</h2>
        {data.pk && <PkPlayersRow pk={data.pk} />}
      </>
    ) : (
      <>
        <p class={css.score}>
          <strong>{data.scorePercent}</strong> {translate('settlementOf100')}
        </p>
        <p class={css.verdict}>{verdict(data.scorePercent)}</p>
      </>
    )}
    <div class={css.figures}>
      {figuresOf(data).map(({ value, unit, label }) => (
        <p key={label}>
          <b>{value}</b> {unit}
          <span>{label}</span>
        </p>
      ))}
    </div>
  </>
);

const CheckinCard = ({ checkin }: { checkin: CheckinStats }) => (
  <WhiteCard class={css.checkin}>
    <p>
      <b>{checkin.streakDays}</b>
      {translate('posterStreakDays')}
    </p>
    <p>
      <b>{checkin.sessionCount}</b>
      {translate('posterSessionCount')}
    </p>
    <p>
      <b>{checkin.totalMinutes}</b>
      {translate('posterTotalMinutes')}
    </p>
  </WhiteCard>
);
