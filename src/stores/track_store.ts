import * as z from 'zod/mini';
import { customTrackEvent, type CustomTrackEvent, type TrackNet } from '../backend/track_net';
import type { Clock } from '../platform/clock';
import { localDateTime } from '../platform/local_time';
import type { StorageService } from '../platform/storage_service';
import type { UserStore } from './user_store';

const batchSize = 6;

/** Counts what is used and for how long, and tells the backend in batches. */
export class TrackStore {
  #userId?: number;
  #eventQueue: CustomTrackEvent[];
  /** Pages that were opened, with the second of it */
  readonly #openTracks = new Map<string, number>();

  constructor(
    private readonly storage: StorageService,
    private readonly net: TrackNet,
    private readonly clock: Clock,
    user: Pick<UserStore, 'onLogout'>,
  ) {
    this.#eventQueue = storage.getObj('REPORT_EVENT', z.array(customTrackEvent)) ?? [];
    user.onLogout(() => {
      this.#userId = undefined;
      this.#eventQueue = []; // They would count as the next person's.
      this.#openTracks.clear();
    });
  }

  setUserId(userId: number) {
    this.#userId = userId;
    this.#report([this.#event('启动')]);
  }

  trackEvent(name: string) {
    this.#add(this.#event(name));
  }

  trackBegin(name: string) {
    this.#openTracks.set(name, this.#second());
  }

  /** The page stays open for counting: a second end counts from the same beginning. */
  trackEnd(name: string) {
    const begin = this.#openTracks.get(name);
    if (begin === undefined) return;
    this.#add({ ...this.#event(name), type: 'duration', duration: Math.max(0, this.#second() - begin) });
  }

  #add(event: CustomTrackEvent) {
    this.#eventQueue = [...this.#eventQueue, event];
    if (this.#eventQueue.length >= batchSize) {
      this.#report(this.#eventQueue);
      this.#eventQueue = [];
    }
    void this.storage.saveObj('REPORT_EVENT', this.#eventQueue);
  }

  /** What can't be told, because nobody is signed in or the backend can't be reached, is lost. */
  #report(events: CustomTrackEvent[]) {
    const userId = this.#userId;
    if (userId === undefined) return;
    void this.net.addTrackList(events.map((event) => ({ ...event, userId, osType: 'android' })));
  }

  #event(name: string): CustomTrackEvent {
    const createTime = localDateTime(this.clock.now());
    return { id: 0, userId: 0, name, createTime, duration: 0, data: '', type: 'nomal', osType: '' };
  }

  #second() {
    return Math.floor(this.clock.now() / 1000);
  }
}
