import { computed, signal } from '@preact/signals';
import type { RxCourseItem, RxLessonItem } from '../../backend/redeem_courses';
import type { RedeemNet } from '../../backend/redeem_net';
import type { Reply } from '../../backend/reply';
import { translate } from '../../l10n/translate';
import type { Navigator } from '../../platform/navigator';
import { showToast } from '../../ui/toast';
import type { LoginQuestion } from '../shared/login_question';
import { PageData, silently } from '../shared/page_data';
import type { LastLessons } from './last_lessons';
import { lessonKey, trainingArguments } from './training_arguments';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/redeem_course': { in: { courseCode: string | number } };
  }
}

const mostRelated = 3;

/** One course with its lessons: the way to every training. */
export class RedeemCourseDetailController {
  readonly course = new PageData(() => this.net.detail(this.#courseCode));
  /** Those that follow in its category */
  readonly related = new PageData(
    () => this.#askRelated(),
    silently, // The page is whole without them.
  );
  readonly lastLessonId = signal<number | undefined>(undefined);

  readonly #lessons = computed(() => this.course.data.value?.lessons ?? []);
  /** The one that was trained last, else the first */
  readonly resumeLesson = computed(
    () => this.#lessons.value.find(({ id }) => id === this.lastLessonId.value) ?? this.#lessons.value[0],
  );
  /** Counts from 1 */
  readonly resumeIndex = computed(() => Math.max(0, this.#lessons.value.indexOf(this.resumeLesson.value!)) + 1);

  #courseCode: string;
  #stopFollowing = () => {};

  constructor(
    courseCode: string | number,
    private readonly net: Pick<RedeemNet, 'detail' | 'courses'>,
    private readonly lastLessons: LastLessons,
    private readonly login: Pick<LoginQuestion, 'requireLoginThen'>,
    private readonly navigator: Navigator,
    /** That of a workout, which headphones can start again on any page */
    private readonly pauseMusic: () => unknown,
  ) {
    this.#courseCode = String(courseCode);
  }

  onInit() {
    this.#stopFollowing = this.course.data.subscribe((course) => {
      this.lastLessonId.value = course ? this.lastLessons.lastLessonId(this.#courseCode) : undefined;
      void this.related.loadAnother();
    });
    void this.course.load();
  }

  /** Goes on where the person stopped. */
  startTraining = async () => {
    const lesson = this.resumeLesson.value;
    if (lesson) await this.trainLesson(lesson);
    else showToast(translate('noLessons'));
  };

  trainLesson = (lesson: RxLessonItem) =>
    this.#withVideo(lesson, (course, filmed) => {
      void this.lastLessons.remember(this.#courseCode, lesson.id);
      this.lastLessonId.value = lesson.id;
      void this.navigator.push('/pose_comparison', trainingArguments(course, filmed));
    });

  /** Shows only the video, which is no training. */
  playLesson = (lesson: RxLessonItem) =>
    this.#withVideo(lesson, (course, { videoUrl: link, videoMd5 }) => {
      const courseId = lessonKey(course, lesson);
      void this.navigator.push('/video', { link, courseId, ...(videoMd5 && { videoMd5 }) });
    });

  /** In this same page, so that Back leaves the courses altogether. */
  openRelated = ({ courseCode }: RxCourseItem) => {
    this.#courseCode = courseCode;
    void this.course.loadAnother();
  };

  onClose() {
    this.#stopFollowing();
    this.course.onClose();
    this.related.onClose();
  }

  #withVideo(lesson: RxLessonItem, open: (course: RxCourseItem, filmed: RxLessonItem & { videoUrl: string }) => void) {
    return this.login.requireLoginThen(() => {
      const { videoUrl } = lesson;
      if (!videoUrl) return showToast(translate('lessonWithoutVideo'));
      const course = this.course.data.value;
      if (!course) return undefined;
      this.pauseMusic();
      return open(course, { ...lesson, videoUrl });
    });
  }

  async #askRelated(): Promise<Reply<RxCourseItem[]>> {
    const course = this.course.data.value;
    const categoryIds = course?.categoryIds.split(',').map((id) => id.trim()) ?? [];
    const categoryId = categoryIds.find((id) => id && id !== '0');
    if (!course || !categoryId) return { ok: true, data: [] };
    const reply = await this.net.courses({ categoryId });
    return reply.ok ? { ok: true, data: followersOf(course, reply.data) } : reply;
  }
}

const inOrder = (a: RxCourseItem, b: RxCourseItem) => a.sortNo - b.sortNo || a.id - b.id;

const followersOf = (course: RxCourseItem, category: RxCourseItem[]) =>
  category
    .filter((one) => one.courseCode !== course.courseCode && inOrder(one, course) > 0)
    .toSorted(inOrder)
    .slice(0, mostRelated);
