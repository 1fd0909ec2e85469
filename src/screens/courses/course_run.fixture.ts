import type { AnimCourse } from '../../backend/course_net';
import type { CustomCourseData } from './course_run';

/** A clip of four seconds that is played twice */
export const newMove = (title: string, changes: Partial<AnimCourse> = {}): AnimCourse => ({
  id: 1,
  title,
  imageUrl: '',
  videoLink: `/${title}.mp4`,
  level: 2,
  loopTimes: 2,
  repeatTimes: 1,
  muscleImpact: null,
  explain: null,
  breakTime: 5,
  mode: null,
  mets: 6,
  lengthInMilliseconds: 4000,
  ...changes,
});

export const newRun = (changes: Partial<CustomCourseData> = {}): CustomCourseData => ({
  imageUrl: '',
  title: 'Legs',
  level: 2,
  rounds: 1,
  animCourseList: [newMove('squat')],
  type: '动作分类',
  breakTime: 0,
  ...changes,
});
