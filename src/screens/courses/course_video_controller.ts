import { batch, computed, effect, signal } from '@preact/signals';
import { format2 } from '../../l10n/ko_date_time_util';
import { isRecent, wait, within, type Clock } from '../../platform/clock';
import { guarded, logError } from '../../platform/log';
import type { Route } from '../../platform/navigator';
import { Newest } from '../../platform/newest';
import type { OpenVideoPlayer, VideoPlayer } from '../../platform/video_player';
import type { UserStore } from '../../stores/user_store';
import { CourseProgress } from './course_progress';
import { ModeMaterial } from './mode_material';
import { MoveClips } from './move_clips';
import type { SessionSounds } from './session_sounds';

interface Needs {
  route: Pick<Route<'/course_video'>, 'arguments' | 'close'>;
  openVideo: OpenVideoPlayer;
  sounds: SessionSounds;
  user: Pick<UserStore, 'currentWeight'>;
  clock: Clock;
}

/** Where a session stands. `broken`: the clip whose turn it is can't be played. */
type Phase = 'roundStart' | Break | 'loading' | 'broken' | 'countdown' | 'play' | 'finished';
type Break = 'preparation' | 'break' | 'modeChange';

const preparationSeconds = 10;
const clipPatienceMs = 10_000;
const tickMs = 100;
/** Two taps within this time are one. */
const doubleTapMs = 500;
/** Until the finish mark is drawn and was seen */
const finishMs = 2200;

/** Leads through a course: each clip is counted in and played as often as it should be, with breaks between them. */
export class CourseVideoController {
  readonly data;
  readonly progress;
  readonly phase = signal<Phase>('roundStart');
  /** The large text at the start of a round: get ready, or the round's number */
  readonly promptText = signal<'ready' | 'round' | undefined>(undefined);
  /** 3, 2, 1 and then 0, which means: go. */
  readonly startAnimPrompt = signal(3);
  /** Seconds left */
  readonly breakTime = signal(0);
  /** Tenths of a second for which the current clip was seen and counted */
  readonly playTicks = signal(0);
  /** The picture is dimmed and offers to pause. */
  readonly showPauseMask = signal(false);
  readonly isPaused = signal(false);

  readonly #life = new AbortController();
  readonly #breaks = new Newest();
  #skippedAt = 0;
  readonly #clips;

  /** Milliseconds that all plays of the current clip take */
  readonly currentVideoAllDuration = computed(() => this.#loopMs * this.progress.loopTimes);
  /** How much of the current clip is done, from 0 to 1 */
  readonly rate = computed(() => {
    const whole = this.currentVideoAllDuration.value;
    return whole && Math.min(1, (this.playTicks.value * tickMs) / whole);
  });
  readonly breakTimeStr = computed(() => format2(this.breakTime.value));
  /** What is left of the current clip */
  readonly formatPostion = computed(() =>
    format2(Math.round(this.currentVideoAllDuration.value * (1 - this.rate.value)) / 1000),
  );
  /** How long was trained in all */
  readonly totalDurationStr = computed(() => format2((this.progress.allRecordDuration.value + this.#elapsedMs) / 1000));
  readonly #elapsedSeconds = computed(() => Math.trunc(this.#elapsedMs / 1000));
  /** What would be lost if the app were ended now, to the second */
  readonly trained = computed(() => this.progress.including(this.#elapsedSeconds.value * 1000));
  /** How the bike is rebuilt for the current clip, where a break is there for that */
  readonly modeMaterial = computed(() => {
    if (this.phase.value !== 'preparation' && this.phase.value !== 'modeChange') return undefined;
    const material = new ModeMaterial(this.progress.currentMode, this.progress.beforeMode);
    return material.icon ? material : undefined;
  });

  constructor(private readonly needs: Needs) {
    this.data = needs.route.arguments.data;
    this.progress = new CourseProgress(this.data, needs.user);
    this.#clips = new MoveClips(needs.openVideo, this.#life.signal);
  }

  get player() {
    return this.#clips.player;
  }

  async onInit() {
    try {
      this.needs.sounds.load();
      await this.#train();
    } catch (error) {
      if (this.#life.signal.aborted) return;
      logError('course session', error);
      this.exit(); // Nobody may be left on a page that refuses Back.
    }
  }

  onClose() {
    this.#life.abort();
    this.needs.sounds.dispose();
  }

  touchVideo = () => {
    this.showPauseMask.value = this.#canPause && !this.showPauseMask.value;
  };

  pauseVideo = () => {
    if (!this.#canPause) return; // The clip has ended under the finger.
    this.showPauseMask.value = false;
    this.isPaused.value = true;
    this.needs.sounds.pauseMusic();
    this.player.value?.pause();
  };

  resumeVideo = () => {
    if (!this.isPaused.value) return;
    this.isPaused.value = false;
    if (this.phase.value === 'play') this.needs.sounds.resumeMusic();
    void guarded('clip after a pause', () => this.player.value?.play());
  };

  jumpBreakTime = () => {
    const { clock } = this.needs;
    if (isRecent(clock, this.#skippedAt, doubleTapMs)) return; // Or nobody would see how the bike is rebuilt.
    this.#skippedAt = clock.now();
    this.#breaks.cancel();
  };

  /** Another try with a clip that couldn't be played */
  retry = () => {
    if (this.phase.value === 'broken') this.phase.value = 'loading';
  };

  /** What was trained so far counts. */
  exit = () => this.#end(false);

  async #train() {
    const { progress } = this;
    this.#clips.show(progress.currentAnim.value.videoLink);
    await this.#showRoundStart();
    await this.#showBreakTime('preparation', preparationSeconds);
    await this.#playVideo();
    while (progress.next) {
      const { isRoundOver, defaultShowBreakTime } = progress;
      progress.goOn();
      this.#clips.show(progress.currentAnim.value.videoLink);
      await this.#showBreakTime('break', defaultShowBreakTime);
      const { currentMode, beforeMode } = progress;
      if (currentMode && currentMode !== beforeMode) await this.#showBreakTime('modeChange', preparationSeconds);
      if (isRoundOver) await this.#showRoundStart();
      await this.#playVideo();
    }
    this.phase.value = 'finished';
    await this.#wait(finishMs);
    this.#end(true);
  }

  async #showRoundStart() {
    this.phase.value = 'roundStart';
    await this.#wait(1000);
    for (const text of ['ready', 'round'] as const) {
      this.promptText.value = text;
      await this.#wait(1500);
      this.promptText.value = undefined;
      await this.#wait(500);
    }
  }

  /** Shows its last second, 0, too. Goes by the clock, because hidden tabs tick slowly. */
  async #showBreakTime(phase: Break, seconds: number) {
    const { clock, sounds } = this.needs;
    const isOver = AbortSignal.any([this.#breaks.begin(), this.#life.signal]);
    sounds.pauseMusic();
    this.phase.value = phase;
    const end = clock.now() + (seconds + 1) * 1000;
    for (let left = end - clock.now(); left > 0 && !isOver.aborted; left = end - clock.now()) {
      this.breakTime.value = Math.ceil(left / 1000) - 1;
      await wait(clock, left % 1000 || 1000, isOver);
    }
    this.#life.signal.throwIfAborted();
  }

  async #playVideo() {
    this.#clips.showAgain(this.progress.currentAnim.value.videoLink); // The connection may be back since it was lost.
    for (let isDone = false; !isDone;) {
      const player = await this.#startedClip();
      await this.#countIn(player);
      isDone = await this.#count(player);
    }
  }

  /** Waits for the clip whose turn it is. If it doesn't come, or breaks, the person chooses how to go on. */
  async #startedClip() {
    for (;;) {
      this.phase.value = 'loading';
      const player = await within(this.needs.clock, clipPatienceMs, this.#startClip(), this.#life.signal);
      this.#life.signal.throwIfAborted();
      if (player) return player;

      this.player.value?.pause(); // Or it would begin behind the question.
      this.needs.sounds.pauseMusic();
      this.phase.value = 'broken';
      await this.#until(() => this.phase.value !== 'broken');
      this.#clips.showAgain(this.progress.currentAnim.value.videoLink);
    }
  }

  /** On a slow connection its length is known long before its first picture. */
  async #startClip() {
    const player = await this.#clips.current;
    if (this.phase.value !== 'loading' || !player || player.hasFailed || !this.#loopMs) return undefined;
    return guarded('clip', async () => {
      await player.play();
      return player;
    });
  }

  /** Three, two, one, while the clip shows what is to come. After a pause it begins anew. */
  async #countIn(player: VideoPlayer) {
    do {
      await this.#until(() => !this.isPaused.value);
      this.phase.value = 'countdown';
      this.playTicks.value = 0;
    } while (!(await this.#isCountedIn(player)));
  }

  async #isCountedIn(player: VideoPlayer) {
    const { sounds } = this.needs;
    for (const number of [3, 2, 1]) {
      this.startAnimPrompt.value = number;
      sounds.playTrainingCountDown();
      await this.#wait(1000);
      if (this.isPaused.value) return false;
    }
    this.startAnimPrompt.value = 0;
    sounds.playTrainingGo();
    await this.#wait(500);
    await player.seekTo(0);
    await this.#wait(500);
    return !this.isPaused.value;
  }

  /** Only the time for which the clip is really seen counts. Gives false when it breaks. */
  async #count(player: VideoPlayer) {
    const { progress, playTicks } = this;
    const { clock, sounds } = this.needs;
    this.phase.value = 'play';
    sounds.playTrainingBG();

    for (let before = clock.now(); Math.floor((playTicks.value * tickMs) / this.#loopMs) < progress.loopTimes;) {
      await this.#wait(tickMs);
      if (progress.next && !player.isLoading) this.#clips.prepare(progress.next.videoLink);
      const now = clock.now();
      // Hidden tabs tick once a second. More than that has passed only where the phone has slept.
      if (player.isPlaying && !player.isBuffering) playTicks.value += Math.min(1000, now - before) / tickMs;
      before = now;
      if (player.hasFailed) break;
    }
    batch(() => {
      this.isPaused.value = false;
      this.showPauseMask.value = false;
      if (player.hasFailed) return;
      progress.recordWhole(this.#loopMs);
      playTicks.value = 0;
    });
    return !player.hasFailed;
  }

  #end(isFinished: boolean) {
    if (this.#life.signal.aborted) return;
    batch(() => {
      this.progress.record(Math.trunc(this.#elapsedMs));
      this.playTicks.value = 0;
    });
    this.#life.abort();
    this.needs.route.close({ roundDataList: this.progress.roundDataList.value, isFinished });
  }

  get #canPause() {
    return this.phase.value === 'countdown' || this.phase.value === 'play';
  }

  get #elapsedMs() {
    return this.rate.value * this.currentVideoAllDuration.value;
  }

  /** How long the clip is. A stream without an end can't be counted: 0. */
  get #loopMs() {
    return Math.trunc(this.player.value?.durationMs ?? 0);
  }

  /** An ended session stops at its next wait, whatever it was doing. */
  async #wait(milliseconds: number) {
    await wait(this.needs.clock, milliseconds, this.#life.signal);
    this.#life.signal.throwIfAborted();
  }

  async #until(isSo: () => boolean) {
    const { signal: life } = this.#life;
    let stop = () => {};
    await new Promise<void>((resolve) => {
      stop = effect(() => void (isSo() && resolve()));
      life.addEventListener('abort', () => resolve(), { once: true });
    });
    stop();
    life.throwIfAborted();
  }
}
