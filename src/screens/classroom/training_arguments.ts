import { displayName, kcalOf, secondsOf, type RxCourseItem, type RxLessonItem } from '../../backend/redeem_courses';
import type { Route } from '../../platform/navigator';

/** Names a lesson's video and knowledge base, for preview and training alike: "C01-L7". */
export const lessonKey = ({ courseCode }: RxCourseItem, { id }: RxLessonItem) => `${courseCode}-L${id}`;

const aboveZero = (number: number | null) => (number && number > 0 ? number : undefined);
const filled = (text: string) => (text.trim() ? text : undefined);

/** What the training screen is told about a lesson. Of what isn't known, it hears nothing. */
export function trainingArguments(
  course: RxCourseItem,
  lesson: RxLessonItem & { videoUrl: string },
): NonNullable<Route<'/pose_comparison'>['arguments']> {
  const place = course.lessons.findIndex(({ id }) => id === lesson.id);
  const next = place < 0 ? undefined : course.lessons[place + 1];
  return {
    title: lesson.title || displayName(course),
    link: lesson.videoUrl,
    id: lessonKey(course, lesson),
    courseCode: course.courseCode,
    courseTitle: displayName(course),
    lessonId: lesson.id,
    lessonTitle: lesson.title,
    courseKcal: aboveZero(course.kcal),
    lessonKcal: kcalOf(course, lesson) ?? undefined,
    durationSec: aboveZero(secondsOf(course)),
    lessonCount: aboveZero(course.lessonCount),
    bodyPart: filled(course.bodyPart),
    trainGoal: filled(course.trainGoal),
    prepareText: filled(course.prepareText),
    coverUrl: course.coverUrl || undefined,
    nextLessonTitle: next?.title.trim() || undefined,
    videoMd5: lesson.videoMd5 ?? undefined,
    jsonUrl: lesson.jsonUrl ?? undefined,
    jsonMd5: lesson.jsonMd5 ?? undefined,
  };
}
