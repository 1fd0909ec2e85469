import { useContext } from 'preact/hooks';
import { translate } from '../../l10n/translate';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { KButton } from '../../ui/ko_button';
import { Surroundings } from '../../ui/surroundings';
import { Middle } from '../shared/page_data_view';
import { Poster } from './poster';
import { PosterPick, SharePick, SloganPick } from './poster_pickers';
import { PkResultTop, PkRoundsCard, ResultTop } from './result_top';
import type { SettlementController } from './settlement_controller';
import type { MatchResult, SettlementData, TrainingResult } from './settlement_data';
import { Icon, Sec, SessionName } from './settlement_parts';
import type { SettlementSharing } from './settlement_sharing';
import { ActionGroupsCard, AdviceCard, FrameCompare, RadarCard } from './training_cards';
import css from './settlement_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** `cloudId` is that of the classroom's copy, if it is known. */
    '/training_settlement': { in: { id: string; cloudId?: number } };
  }
}

interface Props {
  settlement: SettlementController;
  sharing: SettlementSharing;
}

/** How one training or match went, and what others may see of it */
export function TrainingSettlementPage({ settlement, sharing }: Props) {
  const data = settlement.data.value;
  if (!data) {
    return (
      <div class={`${css.page} ${css.missing}`}>
        <CustomAppBar />
        {settlement.state.value === 'missing' && <Middle>{translate('settlementMissing')}</Middle>}
      </div>
    );
  }
  return (
    <div class={css.page}>
      <main class={css.content}>
        <Header data={data} isLookedUp={settlement.isLookedUp} />
        {data.kind === 'match' ? <MatchCards data={data} /> : <TrainingCards data={data} />}
        {data.summary && (
          <>
            <Sec title={translate(data.kind === 'match' ? 'settlementMatchAdvice' : 'settlementAdvice')} />
            <AdviceCard text={data.summary} />
          </>
        )}
        <Share data={data} settlement={settlement} sharing={sharing} />
      </main>
      {sharing.isPosterThere.value && (
        <div class={css.unseen} aria-hidden>
          <Poster view={sharing.poster} data={data} checkin={settlement.checkinStats.value} choices={sharing.choices} />
        </div>
      )}
    </div>
  );
}

const titles = {
  training: { finished: 'settlementDone', lookedUp: 'trainingReport' },
  match: { finished: 'settlementMatchDone', lookedUp: 'settlementMatchReport' },
} as const;

function Header({ data, isLookedUp }: { data: SettlementData; isLookedUp: boolean }) {
  const { navigator } = useContext(Surroundings);
  return (
    <header class={css.header}>
      <button type="button" aria-label={translate('back')} onClick={() => navigator.back()}>
        <Icon name="ui_back" size={18} />
      </button>
      <h1>{translate(titles[data.kind][isLookedUp ? 'lookedUp' : 'finished'])}</h1>
      <SessionName of={data} />
    </header>
  );
}

const TrainingCards = ({ data }: { data: TrainingResult }) => (
  <>
    <ResultTop data={data} />
    {data.axes.size > 0 && <RadarCard data={data} />}
    {data.actionGroups.length > 0 && (
      <>
        <Sec title={translate('settlementGroups')} subtitle={translate('settlementGroupsHint')} />
        <ActionGroupsCard groups={data.actionGroups} />
      </>
    )}
    {data.worstFrame && (
      <>
        <Sec title={translate('settlementFrame')} subtitle={translate('settlementFrameHint')} />
        <FrameCompare frame={data.worstFrame} userLabel={translate('settlementFrameYou')} />
      </>
    )}
  </>
);

const MatchCards = ({ data }: { data: MatchResult }) => (
  <>
    <PkResultTop data={data} />
    {data.pk && data.pk.totalRounds > 0 && (
      <>
        <Sec title={translate('settlementRounds')} subtitle={translate('settlementRoundsHint')} />
        <PkRoundsCard pk={data.pk} />
      </>
    )}
  </>
);

const Share = ({ data, settlement, sharing }: Props & { data: SettlementData }) => (
  <>
    <Sec title={translate('posterParts')} subtitle={translate('posterPartsHint')} />
    <SharePick choices={sharing.choices} data={data} checkin={settlement.checkinStats.value} />
    <Sec title={translate('posterTemplates')} subtitle={translate('posterTemplatesHint')} />
    <PosterPick choices={sharing.choices} />
    <Sec title={translate('posterSlogans')} subtitle={translate('posterSlogansHint')} />
    <SloganPick choices={sharing.choices} />

    <div class={css.ways}>
      <KButton.nomal height={46} radius={23} busy={sharing.isBusy} class={css.link} onClick={sharing.shareLink}>
        <Icon name="icon_association" size={18} /> {translate('reportLink')}
      </KButton.nomal>
      <button type="button" aria-disabled={sharing.isBusy} onClick={sharing.sharePoster}>
        <Icon name="icon_share" size={17} /> {translate('posterShare')}
      </button>
      <button type="button" aria-disabled={sharing.isBusy} onClick={sharing.savePoster}>
        <Icon name="ui_download" size={17} /> {translate('posterSave')}
      </button>
    </div>
  </>
);
