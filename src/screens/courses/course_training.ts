import { plainKinds } from '../../devices/catalogue';
import type { DevicesStore } from '../../devices/devices_store';
import type { MusicStore } from '../../devices/music_store';
import type { WorkoutUploads } from '../../devices/workout_uploads';
import { translate } from '../../l10n/translate';
import { wait, type Clock } from '../../platform/clock';
import type { Navigator } from '../../platform/navigator';
import type { TrackStore } from '../../stores/track_store';
import { showToast } from '../../ui/toast';
import { OneAtATime } from '../shared/one_at_a_time';
import { totalOf, type CustomCourseData, type RoundDataList } from './course_run';

interface Needs {
  navigator: Pick<Navigator, 'push' | 'stack'>;
  devices: Pick<DevicesStore, 'currentDeviceCategory'>;
  workouts: Pick<WorkoutUploads, 'upload' | 'noteRunning' | 'fileRunning'>;
  /** Of the device page below */
  music: Pick<MusicStore, 'pause'>;
  track: Pick<TrackStore, 'trackBegin' | 'trackEnd'>;
  clock: Clock;
}

const pageName = '特定教程页面';

/** Connected devices count for themselves. */
const isPlain = (deviceType: string) => plainKinds.some(({ deviceCategory }) => deviceCategory === deviceType);

/** The way of a course from its start button to its result */
export class CourseTraining {
  readonly #tasks = new OneAtATime();

  constructor(private readonly needs: Needs) {}

  /** Resolves when the result is closed. */
  train = (data: CustomCourseData) => this.#tasks.run(() => this.#train(data));

  async #train(data: CustomCourseData) {
    const { navigator, devices, workouts, music, track, clock } = this.needs;
    const [lowest] = navigator.stack.value;
    const isElsewhere = () => navigator.stack.value[0] !== lowest; // Logged out meanwhile: this is nobody's any more.
    const deviceType = devices.currentDeviceCategory;
    const tracks = [pageName, `${pageName}_${deviceType}`];

    music.pause(); // A course brings its own.
    for (const name of tracks) track.trackBegin(name);
    const answer = await navigator.push('/course_video', { data });
    for (const name of tracks) track.trackEnd(name);
    if (!answer) {
      // Logged out in the middle: the next course must not take the place of what is done.
      if (isPlain(deviceType)) workouts.fileRunning(deviceType);
      return;
    }

    const { roundDataList, isFinished } = answer;
    this.#uploadHistory(roundDataList, deviceType);
    await wait(clock, 1000);
    if (isFinished && !isElsewhere()) showToast(translate('courseFinished'));
    await wait(clock, 200);
    if (!isElsewhere()) await navigator.push('/course_train_result', { data, roundDataList });
  }

  /** For each second that is done: it counts even when the app is ended before the course is. */
  noteDone = (rounds: RoundDataList) => {
    const { devices, workouts, clock } = this.needs;
    const deviceType = devices.currentDeviceCategory;
    const { duration, kcal } = totalOf(rounds);
    if (duration === 0 || !isPlain(deviceType)) return;
    const counted = { count: 0, time: duration / 1000, kcal };
    workouts.noteRunning(deviceType, counted, clock.now(), this.#requestOf(rounds, deviceType));
  };

  #uploadHistory(rounds: RoundDataList, deviceType: string) {
    if (isPlain(deviceType)) void this.needs.workouts.upload(this.#requestOf(rounds, deviceType));
  }

  #requestOf(rounds: RoundDataList, deviceType: string) {
    const { duration, kcal } = totalOf(rounds);
    return {
      exerciseTime: Math.trunc(duration / 1000),
      exerciseNumber: 0,
      burnCalories: kcal,
      deviceType,
      todayDate: String(this.needs.clock.now()), // Without a connection it is sent later, perhaps on another day.
    };
  }
}
