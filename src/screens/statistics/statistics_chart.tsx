import type { PullUpData } from '../../backend/history_net';
import { locale, translate, translateWithParams } from '../../l10n/translate';
import { parseTime } from '../../platform/local_time';
import { KoBarChar } from '../../ui/ko_bar_char';
import type { StatisticsDateType } from './statistics_periods';
import css from './statistics_chart.module.css';

interface Props {
  /** One for each day, month or year */
  datas: readonly PullUpData[];
  dateType: StatisticsDateType;
  unit: string;
}

const chartOf =
  (column: 'exerciseNumber' | 'exerciseTime', emptyRoom: string | undefined) =>
  ({ datas, dateType, unit }: Props) => {
    if (!datas.some((bucket) => bucket[column] > 0)) {
      return <p class={`${css.chart} ${emptyRoom}`}>{translate('noData')}</p>;
    }
    const items = datas.map((bucket, index) => ({ label: labels[dateType](index, bucket), value: bucket[column] }));
    return (
      <div class={css.chart}>
        <KoBarChar items={items} labelEvery={dateType === 'month' ? 3 : 1} unit={unit} />
      </div>
    );
  };

/** How often */
export const StatisticsChartFragment = chartOf('exerciseNumber', css.empty);
/** How long */
export const StatisticsChartFasciagunFragment = chartOf('exerciseTime', css.emptyTimed);

const labels: Record<StatisticsDateType, (index: number, bucket: PullUpData) => string> = {
  week: (_, { todayDate }) => new Intl.DateTimeFormat(locale.value, { weekday: 'short' }).format(parseTime(todayDate)),
  month: (index) => translateWithParams('dayLabel', { day: index + 1 }),
  year: (index) => translateWithParams('monthLabel', { month: index + 1 }),
  total: (_, { todayDate }) => todayDate,
};
