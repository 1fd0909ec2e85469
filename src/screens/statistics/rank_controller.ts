import { computed, signal } from '@preact/signals';
import type { AppRankData, HistoryNet } from '../../backend/history_net';
import { unreadable, type Reply } from '../../backend/reply';
import { catalogue, factsOf } from '../../devices/catalogue';
import { shownName } from '../../devices/device_texts';
import { translate, translateWithParams } from '../../l10n/translate';
import type { Clock } from '../../platform/clock';
import { localDateTime, localDay } from '../../platform/local_time';
import type { TrackStore } from '../../stores/track_store';
import type { UserStore } from '../../stores/user_store';
import { PageData, silently } from '../shared/page_data';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/rank': { in: { deviceType: string } };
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

  /** As the board counts them; empty if it doesn't list the person */
  readonly scoreStr = computed(() => {
    const own = this.rankData.data.value?.topDatas.find(({ userId }) => userId && userId === this.user.userId);
    const count = own?.exerciseData.exerciseNumber;
    if (!count) return '';
    return factsOf(this.of.deviceType).isRidden ? `${count} m` : translateWithParams('repsAmount', { count });
  });

  /** The day of the board itself; empty while that isn't known */
  readonly dayStr = computed(() => {
    const updateTime = this.rankData.data.value?.updateTime;
    return updateTime ? translateWithParams('rankOfDay', { day: localDay(updateTime * 1000) }) : '';
  });

  readonly updateTimeStr = computed(() => {
    const board = this.rankData.data.value;
    if (!board) return '';
    const updated = board.updateTime * 1000;
    if (localDay(updated) !== localDay(this.clock.now())) return translate('rankNotUpdated');
    return translateWithParams('rankUpdated', { hour: localDateTime(updated).slice(11, 13) });
  });

  constructor(
    private readonly of: { deviceType: string },
    private readonly user: Pick<UserStore, 'userId'>,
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

  /** What the board counts */
  get countTitle() {
    return factsOf(this.of.deviceType).isRidden ? `${translate('ridingDistance')} (m)` : translate('countColumn');
  }

  /** Empty for what isn't in the catalogue */
  get localName() {
    return shownName(catalogue.find(({ localName }) => localName === this.of.deviceType)?.localName ?? '');
  }

  async #ask(turn: AbortSignal): Promise<Reply<AppRankData>> {
    const reply = await this.net.rank(this.of.deviceType, rankTypes[this.currentIndex.value]!);
    if (reply.ok && reply.data) return { ok: true, data: reply.data };
    // The last board stands there until the answer. Without one, today's would pass for the month's.
    if (!turn.aborted) this.rankData.data.value = undefined;
    return reply.ok ? unreadable() : reply;
  }
}
