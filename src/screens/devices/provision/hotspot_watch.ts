import { signal } from '@preact/signals';
import type { SoftApNetworkBinder } from '../../../devices/softap_network_binder';
import type { SoftApProvisionClient } from '../../../devices/softap_provision_client';
import { wait, type Clock } from '../../../platform/clock';
import { logDebug } from '../../../platform/log';
import { Newest } from '../../../platform/newest';

const pauseMs = 2000;

interface Needs {
  client: Pick<SoftApProvisionClient, 'ping' | 'ensureBike'>;
  binder: Pick<SoftApNetworkBinder, 'bind'>;
  clock: Clock;
}

/** Waits until the phone is in the bike's hotspot. */
export class HotspotWatch {
  readonly watching = signal(false);
  readonly #turns = new Newest();
  /** If it has to be found again, that didn't help: without a pause, the bike would get the same Wi-Fi over and over. */
  #hasJustAnswered = false;

  constructor(
    private readonly needs: Needs,
    /** Something else answers in the place of the bike. */
    private readonly onStranger: (error: unknown) => void,
  ) {}

  /**
   * True as soon as the bike answers; false when it was stopped or begun anew. That looks at once: the request under way may
   * have gone to the network before.
   */
  async find() {
    const turn = this.#turns.begin();
    this.watching.value = true;
    if (this.#hasJustAnswered) {
      this.#hasJustAnswered = false;
      await wait(this.needs.clock, pauseMs, turn);
    }
    while (!turn.aborted) {
      if ((await this.#isBikeThere(turn)) && !turn.aborted) {
        this.#hasJustAnswered = true;
        this.stop();
        return true;
      }
      await wait(this.needs.clock, pauseMs, turn);
    }
    return false;
  }

  stop() {
    this.#turns.cancel();
    this.watching.value = false;
  }

  async #isBikeThere(turn: AbortSignal) {
    const { binder, client } = this.needs;
    await binder.bind();
    if (!(await client.ping())) return false;
    try {
      await client.ensureBike();
      return true;
    } catch (error) {
      logDebug('SoftAP watch ping', error);
      if (!turn.aborted) this.onStranger(error);
      return false;
    }
  }
}
