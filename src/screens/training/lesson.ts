import { translate } from '../../l10n/translate';
import { textIn } from '../../platform/json_fields';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/pose_comparison': { in: LessonArguments | undefined };
  }
}

/** What the classroom tells about the lesson that someone starts. */
export interface LessonArguments {
  title?: string;
  /** The lesson's video. */
  link?: string;
  /** Names video and knowledge base, for preview and training alike: "C01-L7". */
  id?: string;
  courseCode?: string;
  courseTitle?: string;
  lessonId?: number;
  lessonTitle?: string;
  courseKcal?: number;
  lessonKcal?: number;
  /** Of the whole course. */
  durationSec?: number;
  lessonCount?: number;
  bodyPart?: string;
  trainGoal?: string;
  prepareText?: string;
  coverUrl?: string;
  nextLessonTitle?: string;
  videoMd5?: string;
  jsonUrl?: string;
  jsonMd5?: string;
}

/** The lesson as the training screen knows it. */
export type Lesson = ReturnType<typeof readLesson>;

/** Takes anything: much of it is what authors typed in on the backend. */
export function readLesson(given: LessonArguments = {}) {
  return {
    title: textIn(given.title ?? translate('poseComparison')),
    videoUrl: textIn(given.link),
    /** Names video and knowledge base. */
    id: textIn(given.id) || undefined,
    videoMd5: trimmed(given.videoMd5)?.toLowerCase(),
    /** Of the knowledge base that the classroom has for it. */
    jsonUrl: trimmed(given.jsonUrl),
    jsonMd5: trimmed(given.jsonMd5)?.toLowerCase(),
    /** Reports of lessons without one stay on the phone. */
    courseCode: trimmed(given.courseCode),
    courseTitle: trimmed(given.courseTitle),
    lessonId: whole(given.lessonId),
    lessonTitle: trimmed(given.lessonTitle),
    courseKcal: whole(given.courseKcal),
    /** What the whole lesson burns. */
    kcal: whole(given.lessonKcal) ?? whole(given.courseKcal),
    durationSec: whole(given.durationSec) ?? 0,
    lessonCount: whole(given.lessonCount) ?? 0,
    bodyPart: textIn(given.bodyPart),
    trainGoal: textIn(given.trainGoal),
    prepareText: textIn(given.prepareText),
    nextLessonTitle: trimmed(given.nextLessonTitle),
  };
}

const trimmed = (value: unknown) => textIn(value).trim() || undefined;

const whole = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? Math.trunc(value) : undefined);
