import type { VideoPlayer } from '../video_player';
import type { VideoStills } from '../video_stills';
import { addressOf, openWebVideoPlayer, shownVideos } from './video_player';

/** A second player holds a decoder and memory of its own, so it goes when nobody has asked for a while. */
const idleMs = 5000;
/** A seek costs up to 100 ms, the picture on the screen nothing: it may be this far from the moment asked for. */
const nearMs = 100;
/** After a seek the old picture can still stand there for a moment. */
const settleMs = 500;

let second: SecondPlayer | undefined;
let turn: Promise<unknown> = Promise.resolve();

export const webVideoStills: VideoStills = {
  async at(videoPath, timeMs) {
    const shown = shownVideos.get(videoPath);
    const onScreen = shown && pictureNear(shown, timeMs);
    if (onScreen) return onScreen;

    const still = turn.then(() => {
      if (second?.videoPath !== videoPath) {
        second?.end();
        second = new SecondPlayer(videoPath);
      }
      return second.at(timeMs);
    });
    turn = still.catch(() => {});
    return still;
  },
};

/** The picture that an element holds, if it is of this moment: out of sight, elements fall behind by 200 ms and more. */
function pictureNear(video: HTMLVideoElement, timeMs: number) {
  try {
    const picture = new VideoFrame(video);
    if (Math.abs(picture.timestamp / 1000 - timeMs) <= nearMs) return picture;
    picture.close();
  } catch {
    // It has loaded a picture but not drawn it yet.
  }
  return undefined;
}

/** Moves to and fro in a video, unseen. */
class SecondPlayer {
  readonly #player: Promise<VideoPlayer>;
  #idle = 0;

  constructor(readonly videoPath: string) {
    this.#player = this.#open();
  }

  async at(timeMs: number) {
    clearTimeout(this.#idle);
    let picture: VideoFrame | undefined;
    try {
      picture = await this.#pictureAt(timeMs);
      return picture;
    } finally {
      if (picture) this.#idle = window.setTimeout(() => this.end(), idleMs);
      else this.end(); // It may be broken: phones take decoders away. The next picture gets a new player.
    }
  }

  async #pictureAt(timeMs: number) {
    const player = await this.#player;
    if (timeMs < 0 || timeMs > player.durationMs) return undefined;
    await player.seekTo(timeMs);
    for (const latest = performance.now() + settleMs; performance.now() < latest;) {
      const picture = pictureNear(player.element, timeMs);
      if (picture) return picture;
      await new Promise((resolve) => setTimeout(resolve, 5));
    }
    return undefined;
  }

  async #open() {
    const address = await addressOf(this.videoPath); // By its path it would count as shown.
    return openWebVideoPlayer({ address }, { volume: 0, isLooping: false });
  }

  end() {
    clearTimeout(this.#idle);
    if (second === this) second = undefined;
    this.#player.then((player) => player.dispose()).catch(() => {});
  }
}
