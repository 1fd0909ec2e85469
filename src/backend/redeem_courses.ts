import * as z from 'zod/mini';
import { translateWithParams } from '../l10n/translate';
import { roundHalfAway } from '../platform/rounding';
import { integer, integerOr, integerOrNull, numberOrNull, objects, text, truth } from './lenient_fields';

/** An address, or null. Some editors write the word. */
const address = z.pipe(
  text,
  z.transform((value) => readAddress(value)),
);
const checksum = z.pipe(
  text,
  z.transform((value) => readAddress(value.toLowerCase())),
);

function readAddress(value: string) {
  const trimmed = value.trim();
  return trimmed === '' || trimmed === 'null' ? null : trimmed;
}

export const rxLessonItem = z.object({
  id: integer,
  title: text,
  durationMin: integer,
  durationSec: integerOrNull,
  kcal: integerOrNull,
  coverUrl: text,
  videoUrl: address,
  videoMd5: checksum,
  /** The course knowledge base */
  jsonUrl: address,
  jsonMd5: checksum,
  sortNo: integer,
});
export type RxLessonItem = z.infer<typeof rxLessonItem>;

const sentCourse = z.object({
  id: integer,
  /** Names the course in every other request */
  courseCode: text,
  title: text,
  subtitle: text,
  categoryName: text,
  categoryNames: text,
  categoryId: text,
  categoryIds: text,
  bundleItemId: integer,
  durationMin: integer,
  durationSec: integerOrNull,
  /** Of the whole course */
  kcal: integerOrNull,
  bodyPart: text,
  equipment: text,
  rating: numberOrNull,
  trainedCount: integerOrNull,
  coachName: text,
  coachTitle: text,
  sortNo: integer,
  favorited: truth,
  coverUrl: text,
  explainText: text,
  tags: text,
  trainGoal: text,
  prepareText: text,
  level: integerOr(1),
  lessonCount: integerOrNull,
  lessons: objects(rxLessonItem),
});

export const rxCourseItem = z.pipe(
  sentCourse,
  z.transform(({ categoryName, categoryId, ...course }) => ({
    ...course,
    categoryNames: course.categoryNames || categoryName,
    /** Separated by commas */
    categoryIds: course.categoryIds || categoryId,
    lessonCount: course.lessonCount ?? course.lessons.length,
    lessons: course.lessons.toSorted((a, b) => a.sortNo - b.sortNo || a.id - b.id),
  })),
);
export type RxCourseItem = z.infer<typeof rxCourseItem>;

/** What the card shows as the course's name */
export const displayName = (course: RxCourseItem) => course.title.trim() || course.categoryNames || course.courseCode;

const goalMark = '训练目标';
const preparationMark = '练习前准备';

/** Older courses carry goal and preparation in one text, each after its mark. */
function splitExplainText(explainText: string) {
  const all = explainText.trim();
  const goalAt = all.indexOf(goalMark);
  const preparationAt = all.indexOf(preparationMark);
  if (goalAt < 0 && preparationAt < 0) return { goal: all, preparation: '' };

  const goalEnd = preparationAt > goalAt ? preparationAt : undefined;
  return {
    goal: goalAt < 0 ? '' : all.slice(goalAt + goalMark.length, goalEnd).trim(),
    preparation: preparationAt < 0 ? '' : all.slice(preparationAt + preparationMark.length).trim(),
  };
}

export const displayTrainGoal = (course: RxCourseItem) =>
  course.trainGoal.trim() || splitExplainText(course.explainText).goal;

export const displayPrepareText = (course: RxCourseItem) =>
  course.prepareText.trim() || splitExplainText(course.explainText).preparation;

/** How many people trained the course, or nothing */
export function trainedLabel({ trainedCount }: RxCourseItem) {
  if (!trainedCount || trainedCount < 0) return '';
  if (trainedCount < 10_000) return `${trainedCount} 人已练过`;
  return `${roundHalfAway(trainedCount / 10_000, 1)} 万人已练过`;
}

/** A coloured label on the course card. The colours may be empty, or no colours. */
export interface RxCourseTag {
  label: string;
  textColor: string;
  backgroundColor: string;
}

/** The tags are one text: `key⇥label⇥text colour⇥background;…` */
export function courseTags({ tags }: RxCourseItem): RxCourseTag[] {
  return tags.split(';').flatMap((tag) => {
    const [, label = '', textColor = '', backgroundColor = ''] = tag.split('\t').map((part) => part.trim());
    return label ? { label, textColor, backgroundColor } : [];
  });
}

const lessonSeconds = (lesson: RxLessonItem) => lesson.durationSec ?? lesson.durationMin * 60;

/** The lesson's own calories, or its share of the course's by duration */
export function kcalOf(course: RxCourseItem, lesson: RxLessonItem): number | null {
  if (lesson.kcal && lesson.kcal > 0) return lesson.kcal;
  if (!course.kcal || course.kcal < 0 || course.lessons.length === 0) return null;

  const total = course.lessons.reduce((seconds, one) => seconds + lessonSeconds(one), 0);
  const share = total < 1 ? 1 / course.lessons.length : lessonSeconds(lesson) / total;
  const kcal = roundHalfAway(course.kcal * share);
  return kcal > 0 ? kcal : null;
}

export function rxDurationLabel(seconds: number) {
  if (seconds < 1) return '';
  if (seconds % 60 === 0) return translateWithParams('wholeMinutes', { m: seconds / 60 });
  if (seconds < 60) return translateWithParams('wholeSeconds', { s: seconds });
  return translateWithParams('durationMinutesSeconds', { m: Math.floor(seconds / 60), s: seconds % 60 });
}

export const durationLabel = (lesson: RxLessonItem) => rxDurationLabel(lessonSeconds(lesson));
