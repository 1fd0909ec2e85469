import { signal } from '@preact/signals';
import type { Reply } from '../backend/reply';
import { Newest } from '../platform/newest';

/** What the backend has of somebody's devices, on its way into a store. */
export class BoundList<Device> {
  /** Until it is `shown`, nobody knows what is bound. */
  readonly state = signal<'loading' | 'failed' | 'shown'>('loading');
  readonly #loads = new Newest();
  #newest: Promise<void> | undefined;

  constructor(
    private readonly ask: () => Promise<Reply<readonly Device[] | null>>,
    private readonly take: (devices: readonly Device[]) => void,
  ) {}

  /** A load that fails leaves what is shown. One that is overtaken ends with the newer one: nothing is known before. */
  load = () => (this.#newest = this.#load());

  async #load(): Promise<void> {
    const turn = this.#loads.begin();
    if (this.state.peek() === 'failed') this.state.value = 'loading';
    const reply = await this.ask();
    if (turn.aborted) return this.#newest;
    if (reply.ok) {
      if (reply.data) this.take(reply.data);
      this.state.value = 'shown';
    } else if (this.state.peek() === 'loading') this.state.value = 'failed';
  }

  /** For when something has changed meanwhile: an answer on its way would undo it. */
  cancel() {
    this.#loads.cancel();
    this.#newest = undefined;
  }

  /** What was known holds no longer. */
  forget() {
    this.cancel();
    this.state.value = 'loading';
  }
}
