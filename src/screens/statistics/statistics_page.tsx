import { shownName } from '../../devices/device_texts';
import * as KoDateTimeUtil from '../../l10n/ko_date_time_util';
import { translate } from '../../l10n/translate';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { KoCard } from '../../ui/ko_card';
import { PillTabs } from '../../ui/pill_tabs';
import { TintedIcon } from '../../ui/tinted_icon';
import { PageDataView } from '../shared/page_data_view';
import { StatisticsChartFasciagunFragment, StatisticsChartFragment } from './statistics_chart';
import type { StatisticsController } from './statistics_controller';
import { statisticsDateTypes } from './statistics_periods';
import css from './statistics_page.module.css';

interface Props {
  statistics: StatisticsController;
}

export const StatisticsPage = ({ statistics }: Props) => (
  <div class={css.page}>
    <CustomAppBar title={translate('statisticsPage')} />
    <PillTabs
      titles={statisticsDateTypes.map((type) => translate(type))}
      index={statistics.currentIndex.value}
      onTab={statistics.swichTab}
    />
    <PeriodSelector statistics={statistics} />
    <main class={css.content} aria-busy={statistics.period.isBusy} aria-label={shownName(statistics.deviceType)}>
      <PageDataView of={statistics.period}>{() => <Figures statistics={statistics} />}</PageDataView>
    </main>
  </div>
);

function PeriodSelector({ statistics }: Props) {
  const hasOthers = statistics.shown.value.dateType !== 'total';
  return (
    <div class={css.period}>
      {hasOthers && (
        <button type="button" aria-label={translate('previousPeriod')} onClick={statistics.previous}>
          <img class={css.mirrored} src="/assets/img/icon_next.png" alt="" />
        </button>
      )}
      <output>{statistics.timeStr}</output>
      {hasOthers && (
        <button type="button" aria-label={translate('nextPeriod')} onClick={statistics.next}>
          <img src="/assets/img/icon_next.png" alt="" />
        </button>
      )}
    </div>
  );
}

function Figures({ statistics }: Props) {
  const Chart = statistics.kind.isTimed ? StatisticsChartFasciagunFragment : StatisticsChartFragment;
  return (
    <>
      <Chart
        datas={statistics.convertList.value}
        dateType={statistics.shown.value.dateType}
        unit={statistics.kind.isTimed ? translate('secondsUnit') : statistics.unit}
      />
      {statistics.hasRank && (
        <button type="button" class={css.rank} onClick={statistics.toRank}>
          {translate('sportRank')}
          <TintedIcon name="sports_rank" size={56} />
        </button>
      )}
      <Summary statistics={statistics} />
      <History statistics={statistics} />
    </>
  );
}

function Summary({ statistics }: Props) {
  const { kind, convertList } = statistics;
  const column = kind.hasTotalTime ? 'exerciseTime' : 'exerciseNumber';
  if (kind.isForMassage || !convertList.value.some((bucket) => bucket[column] >= 1)) return null;
  return (
    <div class={css.cards}>
      {kind.hasTotalTime ? (
        <Card
          value={KoDateTimeUtil.format3(statistics.totalExerciseTime.value)}
          caption={translate('totalTrainingDuration')}
          icon="total_sports_numbers"
          look={css.count}
        />
      ) : (
        <Card
          value={String(statistics.totalExerciseNumber.value)}
          unit={statistics.unit}
          caption={translate(kind.isRidden ? 'ridingDistance' : 'totalTrainingTimes')}
          icon="total_sports_numbers"
          look={css.count}
        />
      )}
      <Card
        value={statistics.totalExerciseKcal.value.toFixed(2)}
        unit="kcal"
        caption={translate('totalHeatConsumption')}
        icon="calories"
        look={css.kcal}
      />
    </div>
  );
}

interface CardProps {
  value: string;
  /** Missing where the value is written out with its units */
  unit?: string;
  caption: string;
  icon: string;
  look: string | undefined;
}

const Card = ({ value, unit = '', caption, icon, look }: CardProps) => (
  <KoCard.nomal2 class={`${css.card} ${look}`}>
    <p class={css.value}>
      {/* The unit's are half as wide. */}
      <strong class={unit ? '' : css.duration} style={{ '--letters': value.length + unit.length / 2 }}>
        {value}
      </strong>{' '}
      {unit}
    </p>
    <TintedIcon name={icon} size={56} />
    <p class={css.caption}>{caption}</p>
  </KoCard.nomal2>
);

function History({ statistics: { filterDatas, itemTitle, kind, unit } }: Props) {
  const rows = filterDatas.value;
  if (!rows.length) return null;
  return (
    <section class={css.history}>
      <h2>{translate('historyData')}</h2>
      <ul>
        {rows.map(({ todayDate, exerciseTime, exerciseNumber }) => (
          <li key={todayDate}>
            <p>
              {itemTitle}
              <b>{kind.isTimed ? KoDateTimeUtil.format(exerciseTime) : `${exerciseNumber} ${unit}`}</b>
            </p>
            <time>{todayDate}</time>
          </li>
        ))}
      </ul>
    </section>
  );
}
