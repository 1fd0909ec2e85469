import { computed, signal } from '@preact/signals';
import type { AppRankData, HistoryNet } from '../../backend/history_net';
import { unreadable, type Reply } from '../../backend/reply';
import { catalogue } from '../../devices/catalogue';
import { shownName } from '../../devices/device_texts';
import { translate, translateWithParams } from '../../l10n/translate';
import type { Clock } from '../../platform/clock';
import { localDateTime, localDay } from '../../platform/local_time';
import type { TrackStore } from '../../stores/track_store';
import { PageData, silently } from '../shared/page_data';
import { isRidden } from './statistics_controller';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** `score` is the person's count in the period they come from. It stands there as long as they are on no board. */
    '/rank': { in: { deviceType: string; score: number } };
  }
}

const rankTypes = ['day', 'week', 'month'] as const;

/** Who has done most with one kind of device */
export class RankController {
  readonly currentIndex = signal(0);
  /** The board of the last tab stays until the new one has come. A refusal is told by the page itself. */
  readonly rankData = new PageData(() => this.#ask(), silently);

  readonly myRankStr = computed(() => {
    const board = this.rankData.data.value;
    if (!board) return '';
    return board.myRank < 0 ? translate('rankMissing') : translateWithParams('rankPlace', { place: board.myRank + 1 });
  });

  readonly updateTimeStr = computed(() => {
    const board = this.rankData.data.value;
    if (!board) return '';
    const updated = board.updateTime * 1000;
    if (localDay(updated) !== this.today) return translate('rankNotUpdated');
    return translateWithParams('rankUpdated', { hour: localDateTime(updated).slice(11, 13) });
  });

  constructor(
    private readonly of: { deviceType: string; score: number },
    private readonly net: Pick<HistoryNet, 'rank'>,
    private readonly track: Pick<TrackStore, 'trackBegin' | 'trackEnd'>,
    private readonly clock: Clock,
  ) {}

  onInit() {
    void this.rankData.load();
    this.track.trackBegin(`排行榜_${this.of.deviceType}`);
    this.track.trackBegin('排行榜');
  }

  onClose() {
    this.rankData.onClose();
    this.track.trackEnd(`排行榜_${this.of.deviceType}`);
    this.track.trackEnd('排行榜');
  }

  swichTab = (index: number) => {
    this.currentIndex.value = index;
    void this.rankData.load();
  };

  /** Whoever is on the board reads the same there. */
  readonly scoreStr = computed(() => {
    const board = this.rankData.data.value;
    const count = board?.topDatas[board.myRank]?.exerciseData.exerciseNumber ?? this.of.score;
    return isRidden(this.of.deviceType) ? `${count} m` : translateWithParams('repsAmount', { count });
  });

  /** What the board counts */
  get countTitle() {
    return isRidden(this.of.deviceType) ? `${translate('ridingDistance')} (m)` : translate('countColumn');
  }

  /** Empty for what isn't in the catalogue */
  get localName() {
    return shownName(catalogue.find(({ localName }) => localName === this.of.deviceType)?.localName ?? '');
  }

  get today() {
    return localDay(this.clock.now());
  }

  async #ask(): Promise<Reply<AppRankData>> {
    const reply = await this.net.rank(this.of.deviceType, rankTypes[this.currentIndex.value]!);
    if (!reply.ok) return reply;
    return reply.data ? { ok: true, data: reply.data } : unreadable();
  }
}
