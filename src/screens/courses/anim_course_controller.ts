import { signal } from '@preact/signals';
import type { AnimCourse } from '../../backend/course_net';
import { wait, type Clock } from '../../platform/clock';
import { guarded, logError } from '../../platform/log';
import type { Navigator, Route } from '../../platform/navigator';
import type { OpenVideoPlayer, VideoPlayer } from '../../platform/video_player';
import { OneAtATime } from '../shared/one_at_a_time';
import type { CourseTraining } from './course_training';
import { openMoveClip } from './move_clips';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/anim_course': { in: { data: AnimCourse; canExercise: boolean } };
  }
}

interface Needs {
  route: Pick<Route<'/anim_course'>, 'arguments' | 'isCovered'>;
  openVideo: OpenVideoPlayer;
  navigator: Pick<Navigator, 'push'>;
  training: Pick<CourseTraining, 'train'>;
  clock: Clock;
}

/** The cover stands at least that long, or it would only flash up. */
const coverMs = 1000;

/** One move: its clip plays over and over, and it can be trained in as many groups as somebody likes. */
export class AnimCourseController {
  readonly data;
  /** Undefined while the cover stands in its place */
  readonly player = signal<VideoPlayer | undefined>(undefined);
  readonly isPaused = signal(false);
  #clip: VideoPlayer | undefined;
  readonly #starts = new OneAtATime();
  readonly #life = new AbortController();

  constructor(private readonly needs: Needs) {
    this.data = needs.route.arguments.data;
  }

  async onInit() {
    const { openVideo, clock, route } = this.needs;
    const life = this.#life.signal;
    const coverWasSeen = wait(clock, coverMs, life);
    try {
      const clip = await openMoveClip(openVideo, this.data.videoLink, life);
      life.addEventListener('abort', () => clip.dispose());
      if (life.aborted) return clip.dispose();
      this.#clip = clip;
      await coverWasSeen;
      if (life.aborted) return;
      this.player.value = clip;
      life.addEventListener('abort', route.isCovered.subscribe(this.#follow));
    } catch (error) {
      if (!life.aborted) logError('clip of a move', error); // The cover stays.
    }
  }

  onClose() {
    this.#life.abort();
  }

  togglePlay = () => {
    this.isPaused.value = !this.isPaused.value;
    this.#follow(false);
  };

  startExercise = () => this.#starts.run(() => this.#start());

  async #start() {
    const { data, needs } = this;
    const loopTimes = data.loopTimes ?? 1;
    const clipMs = this.#clip?.durationMs || (data.lengthInMilliseconds ?? 0); // It may still be on its way.
    const groups = await needs.navigator.push('LooperTimesDialog', {
      actionCount: loopTimes * (data.repeatTimes ?? 1),
      duration: loopTimes * Math.trunc(clipMs / 1000),
    });
    if (!groups) return;
    await needs.training.train({
      imageUrl: data.imageUrl,
      title: data.title,
      level: data.level ?? 0,
      rounds: 1,
      animCourseList: [{ ...data, loopTimes: groups * loopTimes }],
      type: '动作分类',
      breakTime: 0,
    });
  }

  /** While it is trained, only the session's own clip plays. */
  #follow = (isCovered: boolean) => {
    if (isCovered || this.isPaused.peek()) this.#clip?.pause();
    else void guarded('clip of a move', () => this.#clip?.play());
  };
}
