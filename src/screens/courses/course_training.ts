import type { HistoryNet } from '../../backend/history_net';
import { plainKinds } from '../../devices/catalogue';
import type { DevicesStore } from '../../devices/devices_store';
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
  history: Pick<HistoryNet, 'addPushUps'>;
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
    const { navigator, devices, track, clock } = this.needs;
    const [lowest] = navigator.stack.value;
    const isElsewhere = () => navigator.stack.value[0] !== lowest; // Logged out meanwhile: this is nobody's any more.
    const deviceType = devices.currentDeviceCategory;
    const tracks = [pageName, `${pageName}_${deviceType}`];

    for (const name of tracks) track.trackBegin(name);
    const answer = await navigator.push('/course_video', { data });
    for (const name of tracks) track.trackEnd(name);
    if (!answer) return;

    const { roundDataList, isFinished } = answer;
    void this.#uploadHistory(roundDataList, deviceType);
    await wait(clock, 1000);
    if (isFinished && !isElsewhere()) showToast(translate('courseFinished'));
    await wait(clock, 200);
    if (!isElsewhere()) await navigator.push('/course_train_result', { data, roundDataList });
  }

  /** Connected devices count for themselves. */
  async #uploadHistory(rounds: RoundDataList, deviceType: string) {
    if (!plainKinds.some(({ deviceCategory }) => deviceCategory === deviceType)) return;
    const { duration, kcal } = totalOf(rounds);
    await this.needs.history.addPushUps({
      exerciseTime: Math.trunc(duration / 1000),
      exerciseNumber: 0,
      burnCalories: kcal,
      deviceType,
      todayDate: '',
    });
  }
}
