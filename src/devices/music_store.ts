import { batch, computed, signal } from '@preact/signals';
import type { CourseData, CourseNet } from '../backend/course_net';
import { translate } from '../l10n/translate';
import type { AudioPlayer } from '../platform/audio_player';
import { logError } from '../platform/log';
import { Newest } from '../platform/newest';
import { showToast } from '../ui/toast';

export type PlayMode = 'sequence' | 'single' | 'random';
const modeAfter: Record<PlayMode, PlayMode> = { sequence: 'random', random: 'single', single: 'sequence' };

/** Music to train by. Each kind of device has its own list; there is one player, and it goes on from track to track. */
export class MusicStore {
  readonly playMode = signal<PlayMode>('sequence');
  readonly musicList = signal<readonly CourseData[]>([]);
  /** -1 without music */
  readonly currentIndex = computed(() => (this.musicList.value.length ? this.#index.value : -1));
  readonly currentTrack = computed(() => this.musicList.value[this.currentIndex.value]);
  /** Also while a track is still on its way */
  readonly isPlay = computed(() => this.#isStarting.value || this.player.isPlaying.value);

  readonly #index = signal(0);
  readonly #isStarting = signal(false);
  /** The way through the list when it is shuffled */
  #shuffled: readonly number[] = [];
  /** What the player holds */
  #loaded?: CourseData;
  readonly #loads = new Newest();
  readonly #starts = new Newest();

  constructor(
    private readonly courses: Pick<CourseNet, 'queryVideo'>,
    private readonly player: AudioPlayer,
    private readonly random: () => number = Math.random,
  ) {
    player.isPlaying.subscribe((isPlaying) => {
      if (isPlaying) void this.#goOnAfterwards();
    });
  }

  /** Until the list of this device is there, none is shown: that of another one would be wrong. */
  async fetchDatas(deviceType: string) {
    const turn = this.#loads.begin();
    this.#show([]);
    const reply = await this.courses.queryVideo({ applicationScenes: '健身音乐', deviceCategoryName: deviceType });
    if (!turn.aborted && reply.ok && reply.data) this.#show(reply.data);
  }

  /** Tapped in the list: the track that plays pauses, any other begins. */
  playIndex = async (index: number) => {
    const isPlayingIt = this.isPlay.peek() && index === this.currentIndex.peek();
    this.#standAt(index);
    if (!isPlayingIt) await this.#play();
  };

  playOrPause = () => (this.isPlay.peek() ? this.pause() : this.#play());
  next = () => this.#skip(1);
  previouse = () => this.#skip(-1);

  nextMode = () => {
    this.playMode.value = modeAfter[this.playMode.peek()];
    this.player.isLooping = this.playMode.peek() === 'single';
  };

  pause = () => {
    this.#starts.cancel();
    this.#isStarting.value = false;
    this.player.pause();
  };

  /** The browser forgets it. Else it would begin again when people press play on their earphones for music of their own. */
  leave = () => {
    this.pause();
    this.player.dispose();
    this.#loaded = undefined;
  };

  #show(list: readonly CourseData[]) {
    batch(() => {
      this.musicList.value = list;
      this.#standAt(0);
    });
    const places = list.map((_, index) => ({ index, draw: this.random() }));
    this.#shuffled = places.sort((a, b) => a.draw - b.draw).map(({ index }) => index);
  }

  /** At its beginning, and silent */
  #standAt(index: number) {
    this.pause();
    this.player.stop();
    this.#index.value = index;
  }

  #skip(step: 1 | -1) {
    const { length } = this.musicList.peek();
    if (!length) return undefined;
    const way = this.playMode.peek() === 'random' ? this.#shuffled : [...this.musicList.peek().keys()];
    this.#standAt(way[(way.indexOf(this.#index.peek()) + step + length) % length]!);
    return this.#play();
  }

  async #play() {
    const track = this.currentTrack.peek();
    if (!track) return;
    const turn = this.#starts.begin();
    this.#isStarting.value = true;
    try {
      if (this.#loaded !== track) {
        this.#loaded = track;
        await this.player.load(track.videoLink);
        if (turn.aborted) return;
      }
      await this.player.play();
    } catch (error) {
      if (turn.aborted) return; // Paused before it began
      logError('MusicStore', error);
      showToast(translate('musicUnplayable'));
    }
    if (!turn.aborted) this.#isStarting.value = false;
  }

  /** However it was started: by headphones or the phone's own controls, too. */
  async #goOnAfterwards() {
    if (await this.player.finished()) void this.next();
  }
}
