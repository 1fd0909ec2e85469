import { computed, signal } from '@preact/signals';
import type { HistoryNet, PullUpData } from '../../backend/history_net';
import { isSettled, type Reply } from '../../backend/reply';
import { factsOf } from '../../devices/catalogue';
import { translate } from '../../l10n/translate';
import type { Clock } from '../../platform/clock';
import { localDay } from '../../platform/local_time';
import { logDebug } from '../../platform/log';
import type { Navigator } from '../../platform/navigator';
import type { TrackStore } from '../../stores/track_store';
import { PageData } from '../shared/page_data';
import {
  bucketsOf,
  movedRange,
  statisticsDateTypes,
  timeRangeAround,
  type StatisticsDateType,
  type TimeRange,
} from './statistics_periods';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** `deviceType` is a device's category, as the backend knows it. */
    '/Statictics': { in: { deviceType: string } };
  }
}

interface Choice {
  dateType: StatisticsDateType;
  timeRange: TimeRange;
}

/** Period and figures are one value: a slow answer must not put the bars of a week over the days of a month. */
interface Period extends Choice {
  /** As the backend has them */
  datas: readonly PullUpData[];
  /** One for each day, month or year of the period */
  convertList: readonly PullUpData[];
}

type Column = 'exerciseNumber' | 'exerciseTime' | 'burnCalories';

/** What a person has done with one kind of device */
export class StatisticsController {
  readonly kind;
  readonly hasRank;
  readonly period = new PageData(() => this.#ask());
  readonly #choice = signal<Choice>({ dateType: 'week', timeRange: [0, 0] });

  /** The period that the figures belong to; before the first have come, the one they are loaded for. */
  readonly shown = computed<Choice>(() => this.period.data.value ?? this.#choice.value);
  readonly currentIndex = computed(() => statisticsDateTypes.indexOf(this.shown.value.dateType));
  readonly timeStr = computed(() => this.shown.value.timeRange.map(localDay).join(' ~ '));

  readonly convertList = computed(() => this.period.data.value?.convertList ?? []);
  /** What the history lists */
  readonly filterDatas = computed(() =>
    this.convertList.value.filter((bucket) => bucket[this.kind.isTimed ? 'exerciseTime' : 'exerciseNumber'] >= 1),
  );
  readonly totalExerciseNumber = computed(() => this.#total('exerciseNumber'));
  readonly totalExerciseTime = computed(() => this.#total('exerciseTime'));
  readonly totalExerciseKcal = computed(() => this.#total('burnCalories'));

  constructor(
    readonly deviceType: string,
    private readonly net: Pick<HistoryNet, 'queryPushUps'>,
    private readonly track: Pick<TrackStore, 'trackBegin' | 'trackEnd'>,
    private readonly navigator: Pick<Navigator, 'push'>,
    private readonly clock: Clock,
  ) {
    this.kind = factsOf(deviceType);
    this.hasRank = !this.kind.isTimed;
  }

  onInit() {
    this.switchType('week');
    this.track.trackBegin(`统计页面_${this.deviceType}`);
    this.track.trackBegin('统计页面');
  }

  onClose() {
    this.period.onClose();
    this.track.trackEnd(`统计页面_${this.deviceType}`);
    this.track.trackEnd('统计页面');
  }

  swichTab = (index: number) => this.switchType(statisticsDateTypes[index]!);

  switchType(dateType: StatisticsDateType) {
    void this.#choose({ dateType, timeRange: timeRangeAround(dateType, this.clock.now()) });
  }

  next = () => this.#move(1);
  previous = () => this.#move(-1);

  toRank = () => this.navigator.push('/rank', { deviceType: this.deviceType });

  /** Of what is counted */
  get unit() {
    return this.kind.isRidden ? 'm' : translate('times');
  }

  /** What the figures of the history are called */
  get itemTitle() {
    if (this.kind.isForMassage) return translate('massageTime');
    if (this.kind.isRidden) return translate('ridingDistance');
    return translate(this.kind.isTimed ? 'exerciseTime' : 'exerciseFrequency');
  }

  /** From the newest choice, so that quick taps add up while answers are still to come. */
  #move(later: number) {
    const { dateType, timeRange } = this.#choice.value;
    void this.#choose({ dateType, timeRange: movedRange(dateType, timeRange, later) });
  }

  async #choose(choice: Choice) {
    this.#choice.value = choice;
    await this.period.load();
    // When nothing has come, the arrows go on from the period that is still shown.
    if (!this.period.isBusy.value) this.#choice.value = this.shown.value;
  }

  async #ask(): Promise<Reply<Period>> {
    const choice = this.#choice.value;
    const { dateType, timeRange } = choice;
    const { deviceType } = this;
    const [startDate, endDate] = [localDay(timeRange[0]), localDay(timeRange[1])];
    logDebug(`timeRange:${startDate} ~ ${endDate}`);

    const reply = await this.net.queryPushUps({ deviceType, startDate, endDate });
    if (!reply.ok && !isSettled(reply)) return reply;
    const datas = (reply.ok && reply.data) || []; // Where the backend refuses, there is nothing to show.
    const empty: PullUpData = { burnCalories: 0, exerciseNumber: 0, exerciseTime: 0, todayDate: '' };
    return { ok: true, data: { ...choice, datas, convertList: bucketsOf(dateType, timeRange, datas, empty) } };
  }

  #total(column: Column) {
    return (this.period.data.value?.datas ?? []).reduce((sum, row) => sum + row[column], 0);
  }
}
