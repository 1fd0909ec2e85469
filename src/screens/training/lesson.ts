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
