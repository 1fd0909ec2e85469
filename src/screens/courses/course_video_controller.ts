import { batch, computed, signal } from '@preact/signals';
import { format2 } from '../../l10n/ko_date_time_util';
import type { AppLifecycle } from '../../platform/app_lifecycle';
import { isRecent, wait, within, type Clock } from '../../platform/clock';
import { guarded, logError } from '../../platform/log';
import type { MediaKeys } from '../../platform/media_keys';
import type { Route } from '../../platform/navigator';
import { Newest } from '../../platform/newest';
import type { OpenVideoPlayer, VideoPlayer } from '../../platform/video_player';
import { whenTrue, wholeWhileTrue } from '../../platform/when_true';
import type { UserStore } from '../../stores/user_store';
import { CourseProgress } from './course_progress';
import { ModeMaterial } from './mode_material';
import { MoveClips } from './move_clips';
import type { SessionSounds } from './session_sounds';

interface Needs {
  route: Pick<Route<'/course_video'>, 'arguments' | 'isCovered' | 'close'>;
  lifecycle: AppLifecycle;
  mediaKeys: MediaKeys;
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

/**
 * Leads through a course: each clip is counted in and played as often as it should be, with breaks between them. All of it
 * stands still while somebody has paused it or looks at something else.
 */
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

  /** Neither paused nor out of sight */
  readonly #isFollowed = computed(() => {
    const { lifecycle, route } = this.needs;
    return !this.isPaused.value && lifecycle.isInForeground.value && !route.isCovered.value;
  });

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
    const { sounds, mediaKeys } = this.needs;
    const ends = [
      this.#isFollowed.subscribe(this.#follow),
      mediaKeys.take({ pause: this.pauseVideo, play: this.#playByKey }), // Else they would steer the music alone.
    ];
    for (const end of ends) this.#life.signal.addEventListener('abort', end);
    try {
      sounds.load();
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
  };

  resumeVideo = () => {
    this.isPaused.value = false;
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

  readonly #playByKey = () => {
    // No sound plays while people are counted in: earphones with a single button say "play" then and mean "pause".
    if (this.phase.value === 'countdown' && !this.isPaused.value) return this.pauseVideo();
    this.resumeVideo();
    this.needs.sounds.startMusic();
  };

  readonly #follow = (isFollowed: boolean) => {
    const { sounds, lifecycle } = this.needs;
    if (!isFollowed) {
      if (lifecycle.isInForeground.peek()) sounds.pauseMusic();
      else sounds.hushMusic();
      this.player.value?.pause();
    } else if (this.#canPause) {
      if (this.phase.value === 'play') sounds.resumeMusic();
      void guarded('clip after a pause', () => this.player.value?.play());
    }
  };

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
    const { clock } = this.needs;
    this.phase.value = 'roundStart';
    await this.#wait(1000);
    for (const text of ['ready', 'round'] as const) {
      await this.#whole(async (stay) => {
        this.promptText.value = text;
        await wait(clock, 1500, stay);
        this.promptText.value = undefined;
        await wait(clock, 500, stay);
      });
    }
  }

  /** Shows its last second, 0, too. Whoever looks at something else has the rest of it afterwards. */
  async #showBreakTime(phase: Break, seconds: number) {
    const { clock, sounds } = this.needs;
    const isOver = AbortSignal.any([this.#breaks.begin(), this.#life.signal]);
    sounds.pauseMusic();
    this.phase.value = phase;
    let left = seconds;
    await this.#whole(async (stay) => {
      for (; left >= 0 && !stay.aborted; left--) {
        this.breakTime.value = left;
        await wait(clock, 1000, stay);
      }
    }, isOver);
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
      const player = await this.#whole((stay) => within(this.needs.clock, clipPatienceMs, this.#startClip(stay), stay));
      if (player) return player;

      this.player.value?.pause(); // Or it would begin behind the question.
      this.needs.sounds.pauseMusic();
      this.phase.value = 'broken';
      await whenTrue(
        computed(() => this.phase.value !== 'broken'),
        this.#life.signal,
      );
      this.#clips.showAgain(this.progress.currentAnim.value.videoLink);
    }
  }

  /** On a slow connection its length is known long before its first picture. */
  async #startClip(stay: AbortSignal) {
    const player = await this.#clips.current;
    if (this.phase.value !== 'loading' || stay.aborted || !player || player.hasFailed || !this.#loopMs)
      return undefined;
    return guarded('clip', async () => {
      await player.play();
      return player;
    });
  }

  /** Three, two, one, while the clip shows what is to come */
  async #countIn(player: VideoPlayer) {
    const { clock, sounds } = this.needs;
    await this.#whole(async (stay) => {
      this.phase.value = 'countdown';
      this.playTicks.value = 0;
      for (const number of [3, 2, 1]) {
        this.startAnimPrompt.value = number;
        sounds.playTrainingCountDown();
        await wait(clock, 1000, stay);
        if (stay.aborted) return;
      }
      this.startAnimPrompt.value = 0;
      sounds.playTrainingGo();
      await wait(clock, 500, stay);
      await player.seekTo(0);
      await wait(clock, 500, stay);
    });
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

  /** Begins anew whenever somebody pauses or leaves in the middle of it. */
  async #whole<Result>(show: (stay: AbortSignal) => Promise<Result>, life = this.#life.signal) {
    const result = await wholeWhileTrue(this.#isFollowed, life, show);
    this.#life.signal.throwIfAborted();
    return result;
  }
}
