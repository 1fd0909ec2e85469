import { signal } from '@preact/signals';
import { logError } from '../../platform/log';
import type { OpenVideoPlayer, VideoPlayer } from '../../platform/video_player';

/** Opens a short clip that plays over and over. */
export async function openMoveClip(open: OpenVideoPlayer, address: string, life: AbortSignal) {
  const player = await open({ address }, { volume: 0, isLooping: true, life });
  player.element.muted = true; // Silent is not enough: the phone would still turn down the music for it.
  return player;
}

type Opening = Promise<VideoPlayer | undefined>;

/** The clips of a session, one after the other. Each can be opened ahead and then stands on its first picture. */
export class MoveClips {
  /** The clip whose turn it is, once it is there */
  readonly player = signal<VideoPlayer | undefined>(undefined);
  /** Gives nothing when it can't be opened. */
  current: Opening = Promise.resolve(undefined);
  #isOpening = false;
  #ahead: { address: string; opening: Opening } | undefined;

  constructor(
    private readonly open: OpenVideoPlayer,
    private readonly life: AbortSignal,
  ) {
    life.addEventListener('abort', () => this.#letGo());
  }

  prepare(address: string) {
    if (this.#ahead?.address !== address) this.#ahead = { address, opening: this.#open(address) };
  }

  /** Takes the place of the clip before. */
  show(address: string) {
    this.player.value?.dispose();
    this.player.value = undefined;
    this.current = this.#take(address);
    this.#isOpening = true;
    void this.current.then((player) => {
      this.#isOpening = false;
      if (!this.life.aborted) this.player.value = player;
    });
  }

  /** One that is still on its way comes no sooner by beginning anew. */
  showAgain(address: string) {
    if (!this.#isOpening && (this.player.value?.hasFailed ?? true)) this.show(address);
  }

  /** The connection may be back since it was asked for ahead. */
  async #take(address: string): Opening {
    const ahead = this.#ahead;
    if (ahead?.address !== address) return this.#open(address);
    this.#ahead = undefined;
    return (await ahead.opening) ?? (this.life.aborted ? undefined : this.#open(address));
  }

  async #open(address: string): Opening {
    try {
      return await openMoveClip(this.open, address, this.life);
    } catch (error) {
      if (!this.life.aborted) logError('clip of a move', error);
      return undefined;
    }
  }

  #letGo() {
    for (const opening of [this.current, this.#ahead?.opening]) void opening?.then((player) => player?.dispose());
  }
}
