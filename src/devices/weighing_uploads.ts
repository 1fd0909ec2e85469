import * as z from 'zod/mini';
import type { ProfileNet } from '../backend/profile_net';
import { isCutOff, isSettled } from '../backend/reply';
import type { StorageService } from '../platform/storage_service';
import type { UserStore } from '../stores/user_store';

const weighing = z.object({ userId: z.int(), bodyWeight: z.number(), adc: z.number() });
type Weighing = z.infer<typeof weighing>;

/**
 * Brings weighings to the backend. Each is noted on the phone first, and stays there until the backend has taken or refused
 * it. They go in their order: the one that arrives last counts as what the person weighs now.
 */
export class WeighingUploads {
  #unsent: readonly Weighing[];
  #sent: Promise<void> = Promise.resolve();

  constructor(
    private readonly net: Pick<ProfileNet, 'addBodyWeight'>,
    private readonly storage: StorageService,
    private readonly user: Pick<UserStore, 'userId' | 'saveCurrentWeight'>,
  ) {
    this.#unsent = storage.getObj('unsent_weighings', z.array(weighing)) ?? [];
  }

  upload(one: Weighing) {
    this.#save([...this.#unsent, one]);
    return this.sendUnsent();
  }

  /** For whenever it may work again: the connection is back, or someone has signed in. */
  sendUnsent = () => (this.#sent = this.#sent.then(() => this.#sendAll()));

  async #sendAll() {
    for (const one of this.#unsent) {
      if (one.userId !== this.user.userId) continue;
      const reply = await this.net.addBodyWeight(one);
      if (isCutOff(reply)) return;
      if (!isSettled(reply)) continue;
      this.#save(this.#unsent.filter((other) => other !== one));
      // The home tab must not go on showing the last one.
      if (reply.ok && one.userId === this.user.userId) this.user.saveCurrentWeight(one.bodyWeight);
    }
  }

  #save(unsent: readonly Weighing[]) {
    this.#unsent = unsent;
    void this.storage.saveObj('unsent_weighings', unsent);
  }
}
