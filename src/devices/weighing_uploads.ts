import * as z from 'zod/mini';
import { readableObjects } from '../backend/lenient_fields';
import type { ProfileNet } from '../backend/profile_net';
import { isSettled, type Reply } from '../backend/reply';
import type { Clock } from '../platform/clock';
import type { StorageService } from '../platform/storage_service';
import { faultyDays, Outbox } from '../stores/outbox';
import type { UserStore } from '../stores/user_store';

const weighing = z.object({
  userId: z.int(),
  bodyWeight: z.number(),
  adc: z.number(),
  /** Milliseconds since 1970. Weighings of earlier versions have none. */
  moment: z.optional(z.number()),
  faultyDays,
});
type Weighing = z.infer<typeof weighing>;

/** The backend notes when a weighing arrives, by a clock of its own. */
const clocksDifferByMs = 600_000;

/** Brings weighings to the backend, in their order: the one that arrives last counts as what the person weighs now. */
export class WeighingUploads {
  readonly #outbox: Outbox<Weighing>;

  constructor(
    private readonly net: Pick<ProfileNet, 'addBodyWeight' | 'queryBodyWeight'>,
    storage: StorageService,
    private readonly user: Pick<UserStore, 'userId' | 'saveCurrentWeight'>,
    private readonly clock: Clock,
  ) {
    this.#outbox = new Outbox({
      unsent: storage.getObj('unsent_weighings', readableObjects(weighing)) ?? [],
      keep: (unsent) => void storage.saveObj('unsent_weighings', unsent),
      userId: () => user.userId,
      post: this.#post,
      isOrdered: true,
      clock,
    });
  }

  upload(one: Omit<Weighing, 'moment' | 'faultyDays'>) {
    this.#outbox.note({ ...one, moment: this.clock.now() });
    return this.sendUnsent();
  }

  /** For whenever it may work again: the connection is back, or someone has signed in. */
  sendUnsent = () => this.#outbox.sendUnsent();

  forget = (userId: number) => this.#outbox.forget(userId);

  #post = async (one: Weighing, mayBeThere: boolean) => {
    const { userId, bodyWeight, adc } = one;
    const known = mayBeThere ? await this.#find(one) : undefined;
    const reply = known ?? (await this.net.addBodyWeight({ userId, bodyWeight, adc }));
    // Or the home tab would go on showing the weight before.
    if (reply.ok && userId === this.user.userId) this.user.saveCurrentWeight(bodyWeight);
    return reply;
  };

  /** Undefined if it is to be sent: the backend doesn't have it, or can't say, and twice is better than never. */
  async #find({ userId, bodyWeight, adc, moment = Infinity }: Weighing): Promise<Reply<unknown> | undefined> {
    const reply = await this.net.queryBodyWeight(userId);
    const isThere = (other: { bodyWeight: string; adc: number; weighingDate: number }) =>
      Number(other.bodyWeight) === bodyWeight && other.adc === adc && other.weighingDate > moment - clocksDifferByMs;
    const isAnswer = reply.ok ? reply.data?.some(isThere) : !isSettled(reply) && reply.why !== 'unreadable';
    return isAnswer ? reply : undefined;
  }
}
