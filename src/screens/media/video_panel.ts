import { computed, signal } from '@preact/signals';
import type { PoseVideoSession } from '../../detection/pose_video_session';
import type { Clock } from '../../platform/clock';
import { guarded } from '../../platform/log';
import type { Route } from '../../platform/navigator';

const firstShownAfterMs = 200;
const shownMs = 3000;
/** The page has turned by then. */
const turnMs = 300;

/** An open video and its controls, which go away by themselves while nobody touches them. */
export class VideoPanel {
  readonly areControlsShown = signal(false);
  /** A finger is on the progress bar. */
  readonly isSeeking = signal(false);
  readonly isFullScreen = computed(() => this.route.orientation.value === 'landscape');

  /** The first touch of the picture asks for the controls, also while they still stand there from the beginning. */
  #wasTouched = false;
  #playsAfterSeeking = false;
  #cancelShowing: () => void;
  #cancelHiding = () => {};

  constructor(
    readonly session: PoseVideoSession,
    private readonly route: Pick<Route, 'orientation'>,
    private readonly clock: Clock,
  ) {
    this.#hideSoon();
    this.#cancelShowing = clock.after(firstShownAfterMs, () => (this.areControlsShown.value = true));
  }

  /** An upright video fills the page as it is: on its side it would only get smaller. */
  get canTurn() {
    const { width, height } = this.session.size;
    return width > height;
  }

  wake = () => {
    this.#wasTouched = true;
    this.areControlsShown.value = true;
    this.#hideSoon();
  };

  tapPicture = () => {
    if (!this.session.isPlaying) this.togglePlay();
    else if (!this.#wasTouched) return this.wake();
    this.#hide();
  };

  togglePlay = () => {
    if (this.session.isPlaying) {
      this.session.pause();
      this.areControlsShown.value = true;
      this.#cancelHiding();
    } else {
      this.wake();
      void this.play();
    }
  };

  play = () =>
    guarded('Video', async () => {
      const { positionMs, durationMs } = this.session;
      if (durationMs && positionMs >= durationMs) await this.session.seekTo(0);
      await this.session.play();
    });

  toggleFullScreen = () => {
    this.#hide();
    this.route.orientation.value = this.isFullScreen.value ? 'portrait' : 'landscape';
    this.#cancelShowing();
    this.#cancelShowing = this.clock.after(turnMs, this.wake);
  };

  /** The picture rests under the finger, or the bar would run on beneath it. */
  beginSeeking = () => {
    this.#playsAfterSeeking = this.session.isPlaying;
    this.session.pause();
    this.isSeeking.value = true;
    this.#cancelHiding();
  };

  seekTo = (positionMs: number) => {
    void this.session.seekTo(positionMs);
    if (!this.isSeeking.value) this.wake(); // By a key
  };

  endSeeking = () => {
    if (!this.isSeeking.value) return;
    this.isSeeking.value = false;
    this.#hideSoon();
    if (this.#playsAfterSeeking) void this.play();
  };

  onClose() {
    this.#cancelShowing();
    this.#cancelHiding();
    this.session.release();
  }

  #hide() {
    this.areControlsShown.value = false;
  }

  #hideSoon() {
    this.#cancelHiding();
    this.#cancelHiding = this.clock.after(shownMs, () => this.#hide());
  }
}
