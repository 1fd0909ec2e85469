import * as z from 'zod/mini';
import { locale, translate, translateWithParams, type MessageKey } from '../l10n/translate';
import { roundHalfAway } from '../platform/rounding';
import { integer, integerOr, integerOrNull, numberOrNull, readableObjects, text, truth } from './lenient_fields';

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

const rxLessonItem = z.object({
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
  price: numberOrNull,
  favorited: truth,
  coverUrl: text,
  explainText: text,
  tags: text,
  trainGoal: text,
  prepareText: text,
  level: integerOr(1),
  lessonCount: integerOrNull,
  lessons: readableObjects(rxLessonItem),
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
  const [size, unit] = trainedCount < 10_000 ? [1, ''] : locale.value === 'en' ? [1000, 'k'] : [10_000, '万'];
  return translateWithParams('trainedBy', { count: roundHalfAway(trainedCount / size, 1), unit });
}

const levelNames: Record<number, MessageKey> = {
  1: 'levelBeginner',
  2: 'levelEasy',
  3: 'levelIntermediate',
  4: 'levelAdvanced',
  5: 'levelMaster',
};

/** Empty for a level that has none */
export function levelName(level: number) {
  const key = levelNames[level];
  return key ? translate(key) : '';
}

/** What the backend sends and compares, whatever language the app speaks */
const optionNames: Record<string, MessageKey> = {
  全身燃脂: 'partFullBody',
  核心塑形: 'partCore',
  臀腿线条: 'partLegs',
  肩背体态: 'partShoulders',
  产后恢复: 'partPostnatal',
  徒手自重: 'gearNone',
  动感单车: 'gearBike',
  健身滑板: 'gearBoard',
  智能跳绳: 'gearRope',
  弹力带: 'gearBand',
  哑铃: 'gearDumbbells',
};

/** How a body part or a piece of equipment is shown */
export function optionName(sent: string) {
  const key = optionNames[sent];
  return key ? translate(key) : sent;
}

const listed = (names: string) => names.split(',').flatMap((name) => (name.trim() ? optionName(name.trim()) : []));

export const bodyParts = (course: Pick<RxCourseItem, 'bodyPart'>) => listed(course.bodyPart);
export const equipmentNames = (course: Pick<RxCourseItem, 'equipment'>) => listed(course.equipment);

/** "Easy · Core", as the lists say whom a course is for */
export const levelAndBodyParts = (course: Pick<RxCourseItem, 'level' | 'bodyPart'>) =>
  [levelName(course.level), ...bodyParts(course)].filter(Boolean).join(' · ');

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

/** Of a course or of a lesson */
export const secondsOf = ({ durationSec, durationMin }: Pick<RxLessonItem, 'durationSec' | 'durationMin'>) =>
  durationSec ?? durationMin * 60;

/** The lesson's own calories, or its share of the course's by duration */
export function kcalOf(course: RxCourseItem, lesson: RxLessonItem): number | null {
  if (lesson.kcal && lesson.kcal > 0) return lesson.kcal;
  if (!course.kcal || course.kcal < 0 || course.lessons.length === 0) return null;

  const total = course.lessons.reduce((seconds, one) => seconds + secondsOf(one), 0);
  const share = total < 1 ? 1 / course.lessons.length : secondsOf(lesson) / total;
  const kcal = roundHalfAway(course.kcal * share);
  return kcal > 0 ? kcal : null;
}

export function rxDurationLabel(seconds: number) {
  if (seconds < 1) return '';
  if (seconds % 60 === 0) return translateWithParams('wholeMinutes', { m: seconds / 60 });
  if (seconds < 60) return translateWithParams('wholeSeconds', { s: seconds });
  return translateWithParams('durationMinutesSeconds', { m: Math.floor(seconds / 60), s: seconds % 60 });
}

/** Of a course or of a lesson */
export const durationLabel = (timed: Parameters<typeof secondsOf>[0]) => rxDurationLabel(secondsOf(timed));
