import { computed, signal } from '@preact/signals';
import type { AppRankData, HistoryNet } from '../../backend/history_net';
import { unreadable, type Reply } from '../../backend/reply';
import { catalogue, factsOf } from '../../devices/catalogue';
import { shownName } from '../../devices/device_texts';
import { translate, translateWithParams } from '../../l10n/translate';
import type { Clock } from '../../platform/clock';
import { localDateTime, localDay } from '../../platform/local_time';
import type { TrackStore } from '../../stores/track_store';
import { PageData, silently } from '../shared/page_data';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** `score` is the person's count in the period they come from. */
    '/rank': { in: { deviceType: string; score: number } };
  }
}

const rankTypes = ['day', 'week', 'month'] as const;

/** Who has done most with one kind of device */
export class RankController {
  readonly currentIndex = signal(0);
  /** A refusal is told by the page itself. */
  readonly rankData = new PageData((turn) => this.#ask(turn), silently);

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

  /** The same under all tabs */
  get scoreStr() {
    const { deviceType, score } = this.of;
    return factsOf(deviceType).isRidden ? `${score} m` : translateWithParams('repsAmount', { count: score });
  }

  /** What the board counts */
  get countTitle() {
    return factsOf(this.of.deviceType).isRidden ? `${translate('ridingDistance')} (m)` : translate('countColumn');
  }

  /** Empty for what isn't in the catalogue */
  get localName() {
    return shownName(catalogue.find(({ localName }) => localName === this.of.deviceType)?.localName ?? '');
  }

  get today() {
    return localDay(this.clock.now());
  }

  async #ask(turn: AbortSignal): Promise<Reply<AppRankData>> {
    const reply = await this.net.rank(this.of.deviceType, rankTypes[this.currentIndex.value]!);
    if (reply.ok && reply.data) return { ok: true, data: reply.data };
    // The last board stands there until the answer. Without one, today's would pass for the month's.
    if (!turn.aborted) this.rankData.data.value = undefined;
    return reply.ok ? unreadable() : reply;
  }
}
