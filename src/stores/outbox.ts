import * as z from 'zod/mini';
import { isCutOff, isSettled, type Reply } from '../backend/reply';
import type { Clock } from '../platform/clock';
import { localDay } from '../platform/local_time';
import { guarded } from '../platform/log';

interface Sendable {
  readonly userId: number | null;
  /** Days on which the backend had it, and said neither yes nor no: it was busy, or can't digest it. */
  faultyDays?: readonly string[] | undefined;
}
/** For the schema of what is stored */
export const faultyDays = z.optional(z.array(z.string()));

/** What fails on so many days will never be taken. A backend may be out of order for weeks. */
const mostFaultyDays = 30;

interface Needs<Item, Answer> {
  /** What earlier runs have left */
  unsent: readonly Item[];
  /** Called with each change. */
  keep: (unsent: readonly Item[]) => void;
  /** Whoever is signed in */
  userId: () => number | null;
  /** An item that `mayBeThere` was sent before, but the answer never came. */
  post: (item: Item, mayBeThere: boolean) => Promise<Reply<Answer>>;
  /** Nobody needs it any more. */
  onSettled?: (item: Item) => void;
  /** Those that come later wait for those before. */
  isOrdered?: boolean;
  clock: Pick<Clock, 'now'>;
}

/**
 * What people did, on its way to the backend. Each item is kept on the phone until the backend has taken or refused it, and
 * waits while somebody else is signed in.
 */
export class Outbox<Item extends Sendable, Answer = unknown> {
  unsent: readonly Item[];
  readonly #untried = new WeakSet<Item>();
  readonly #underWay = new Map<Item, Promise<Reply<Answer> | undefined>>();

  constructor(private readonly needs: Needs<Item, Answer>) {
    this.unsent = needs.unsent;
  }

  /** Leaves it to the next start, should the app be ended before it is sent. */
  note(item: Item, isOutdated: (other: Item) => boolean = () => false) {
    this.#untried.add(item);
    this.#keep([...this.unsent.filter((other) => !isOutdated(other)), item]);
  }

  /** At once. What is on its way already isn't sent a second time. */
  async send(item: Item) {
    if (item.userId !== this.needs.userId() || !this.unsent.includes(item)) return undefined;
    const answer = this.#underWay.get(item) ?? guarded('upload', () => this.#send(item));
    this.#underWay.set(item, answer);
    return answer;
  }

  /** One after the other, up to where the rest would fare no better: each would fail with a message of its own. */
  sendUnsent = () => (this.needs.isOrdered ? this.#sendInOrder() : this.#sendInAnyOrder());

  async #sendInAnyOrder() {
    for (const item of this.unsent) {
      const reply = await this.send(item);
      if (!reply || !isCutOff(reply)) continue;
      // It may be the only one that never gets through, and the others go first next time.
      if (this.unsent.includes(item)) this.#keep([...this.unsent.filter((other) => other !== item), item]);
      return;
    }
  }

  async #sendInOrder() {
    const passed = new Set<Item>();
    for (const item of this.unsent) {
      let reply = await this.send(item);
      // Others may pass it then, and it is lost: not for a single fault of a backend that is only just well again.
      for (let tries = 1; tries < 3 && reply && !isCutOff(reply) && this.#isSuspect(item); tries++) {
        reply = await this.send(item);
      }
      if (!reply) continue;
      if (reply.ok) this.#keep(this.unsent.filter((other) => !passed.has(other))); // By now, they would seem to be newer.
      else if (isCutOff(reply)) return;
      else if (this.#isSuspect(item)) passed.add(item);
      else if (this.unsent.includes(item)) return;
    }
  }

  /** It may be the only one that the backend can't digest, and keeps those after it waiting. */
  #isSuspect(item: Item) {
    return this.unsent.includes(item) && (item.faultyDays?.length ?? 0) > 1;
  }

  /** When the backend has answered to all that is on its way */
  whenAnswered = () => Promise.all(this.#underWay.values());

  /** For a person who deletes their account */
  forget(userId: number) {
    this.#keep(this.unsent.filter((item) => item.userId !== userId));
  }

  async #send(item: Item) {
    try {
      const reply = await this.needs.post(item, !this.#untried.delete(item));
      if (isSettled(reply) || this.#isGivenUp(item, reply)) {
        this.needs.onSettled?.(item);
        this.#keep(this.unsent.filter((other) => other !== item));
      }
      return reply;
    } finally {
      this.#underWay.delete(item);
    }
  }

  #isGivenUp(item: Item, reply: Reply<Answer>) {
    if (isCutOff(reply)) return false;
    const days = new Set(item.faultyDays).add(localDay(this.needs.clock.now()));
    item.faultyDays = [...days];
    this.#keep(this.unsent);
    return days.size >= mostFaultyDays;
  }

  #keep(unsent: readonly Item[]) {
    this.unsent = unsent;
    this.needs.keep(unsent);
  }
}
