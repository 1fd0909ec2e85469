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
  workouts: Pick<WorkoutUploads, 'upload'>;
  /** Of the device page below */
  music: Pick<MusicStore, 'pause'>;
  track: Pick<TrackStore, 'trackBegin' | 'trackEnd'>;
  clock: Clock;
}

const pageName = '特定教程页面';

/** The way of a course from its start button to its result */
export class CourseTraining {
  readonly #tasks = new OneAtATime();

  constructor(private readonly needs: Needs) {}

  /** Resolves when the result is closed. */
  train = (data: CustomCourseData) => this.#tasks.run(() => this.#train(data));

  async #train(data: CustomCourseData) {
    const { navigator, devices, music, track, clock } = this.needs;
    const [lowest] = navigator.stack.value;
    const isElsewhere = () => navigator.stack.value[0] !== lowest; // Logged out meanwhile: this is nobody's any more.
    const deviceType = devices.currentDeviceCategory;
    const tracks = [pageName, `${pageName}_${deviceType}`];

    music.pause(); // A course brings its own.
    for (const name of tracks) track.trackBegin(name);
    const answer = await navigator.push('/course_video', { data });
    for (const name of tracks) track.trackEnd(name);
    if (!answer) return;

    const { roundDataList, isFinished } = answer;
    this.#uploadHistory(roundDataList, deviceType);
    await wait(clock, 1000);
    if (isFinished && !isElsewhere()) showToast(translate('courseFinished'));
    await wait(clock, 200);
    if (!isElsewhere()) await navigator.push('/course_train_result', { data, roundDataList });
  }

  /** Connected devices count for themselves. */
  #uploadHistory(rounds: RoundDataList, deviceType: string) {
    if (!plainKinds.some(({ deviceCategory }) => deviceCategory === deviceType)) return;
    const { duration, kcal } = totalOf(rounds);
    void this.needs.workouts.upload({
      exerciseTime: Math.trunc(duration / 1000),
      exerciseNumber: 0,
      burnCalories: kcal,
      deviceType,
      todayDate: String(this.needs.clock.now()), // Without a connection it is sent later, perhaps on another day.
    });
  }
}
