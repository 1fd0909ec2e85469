import { batch, computed, signal } from '@preact/signals';
import { getCalorieByMet } from '../../devices/workout';
import type { UserStore } from '../../stores/user_store';
import { totalOf, type CustomCourseData, type RoundDataList } from './course_run';

/** Which clip of a course it is, and what was trained before it */
export class CourseProgress {
  readonly index = signal(0);
  readonly currentRound = signal(1);
  readonly roundDataList = signal<RoundDataList>([[]]);
  readonly currentAnim = computed(() => this.data.animCourseList[this.index.value]!);
  readonly allRecordDuration = computed(() => totalOf(this.roundDataList.value).duration);

  constructor(
    private readonly data: CustomCourseData,
    private readonly user: Pick<UserStore, 'currentWeight'>,
  ) {}

  get currentMode() {
    return this.currentAnim.value.mode ?? '';
  }

  /** Of the clip before, which may be the last of the round before */
  get beforeMode() {
    if (this.index.value === 0 && this.currentRound.value === 1) return '';
    return this.data.animCourseList.at(this.index.value - 1)!.mode ?? '';
  }

  get loopTimes() {
    return this.currentAnim.value.loopTimes ?? 1;
  }

  get isRoundOver() {
    return this.index.value === this.data.animCourseList.length - 1;
  }

  /** Undefined at the end of the course */
  get next() {
    const { animCourseList, rounds } = this.data;
    if (!this.isRoundOver) return animCourseList[this.index.value + 1];
    return this.currentRound.value < rounds ? animCourseList[0] : undefined;
  }

  /** Seconds of the break after this clip. A single move has its own; a new round begins with that of the first. */
  get defaultShowBreakTime() {
    const { type, breakTime, animCourseList } = this.data;
    const { breakTime: own } = this.isRoundOver ? animCourseList[0]! : this.currentAnim.value;
    return (type === '分类视频' ? breakTime : own) ?? 0;
  }

  goOn() {
    batch(() => {
      if (!this.isRoundOver) return void this.index.value++;
      this.index.value = 0;
      this.currentRound.value++;
      this.roundDataList.value = [...this.roundDataList.value, []];
    });
  }

  /** All plays of the clip, as long as it is said to be, or else as it was seen to be */
  recordWhole(seenMs: number) {
    this.record((this.currentAnim.value.lengthInMilliseconds || seenMs) * this.loopTimes);
  }

  record(duration: number) {
    this.roundDataList.value = this.including(duration);
  }

  /** What was trained, with so many milliseconds of the current clip */
  including(duration: number): RoundDataList {
    const rounds = this.roundDataList.value;
    if (!duration) return rounds;
    const { title, mets } = this.currentAnim.value;
    const clip = { duration, kcal: getCalorieByMet(this.user, mets ?? 0, duration), title };
    return [...rounds.slice(0, -1), [...rounds.at(-1)!, clip]];
  }
}
