import type { AnimCourse } from '../../backend/course_net';

/** What somebody is about to train: one move, or a course of several. The session and its result read the same one. */
export interface CustomCourseData {
  imageUrl: string;
  title: string;
  level: number;
  rounds: number;
  /** The moves of one round in their order. Each `loopTimes` says how often its clip is played. */
  animCourseList: readonly AnimCourse[];
  /** 动作分类: a single move. 分类视频: a whole course. */
  type: '动作分类' | '分类视频';
  /** Seconds between the clips of a course. A single move has its own. */
  breakTime: number;
}

/** One clip that was trained */
interface CourseExerciseData {
  /** Milliseconds */
  duration: number;
  kcal: number;
  title: string;
}

/** A list for every round that was begun */
export type RoundDataList = readonly (readonly CourseExerciseData[])[];

declare module '../../platform/navigator' {
  interface RouteMap {
    /** Answers only when the session ends by itself or by its exit. */
    '/course_video': {
      in: { data: CustomCourseData };
      out: { roundDataList: RoundDataList; isFinished: boolean };
    };
    '/course_train_result': { in: { data: CustomCourseData; roundDataList: RoundDataList } };
  }
}

/** Milliseconds and kcal of all rounds together */
export function totalOf(rounds: RoundDataList) {
  const clips = rounds.flat();
  return {
    duration: clips.reduce((sum, clip) => sum + clip.duration, 0),
    kcal: clips.reduce((sum, clip) => sum + clip.kcal, 0),
  };
}
