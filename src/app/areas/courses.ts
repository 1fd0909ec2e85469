import { later } from '../later';

export const coursesRoutes = {
  '/all_course': { view: later(async () => (await import('./courses_pages')).AllCoursePage) },
  '/strong_man_plan_course': { view: later(async () => (await import('./courses_pages')).ThemedCoursePage) },
  '/goddess_project_course': { view: later(async () => (await import('./courses_pages')).ThemedCoursePage) },
  '/equipment_training_course': { view: later(async () => (await import('./courses_pages')).ThemedCoursePage) },
  '/course_info': { view: later(async () => (await import('./courses_pages')).CourseInfo) },
  '/category_course': { view: later(async () => (await import('./courses_pages')).CategoryCourse) },
  '/all_anim': { view: later(async () => (await import('./courses_pages')).AllAnim) },
  '/anim_course': {
    view: later(async () => (await import('./courses_pages')).AnimCourse),
    kind: 'sheet',
    isFull: true,
    refuses: ['drag', 'outside'],
  },
  '/course_video': {
    view: later(async () => (await import('./course_session_pages')).CourseVideo),
    motion: 'none',
    orientation: 'landscape',
    refuses: ['back'],
  },
  '/course_train_result': {
    view: later(async () => (await import('./course_session_pages')).CourseTrainResult),
    kind: 'sheet',
    isFull: true,
    refuses: ['drag', 'outside'],
  },
  CourseShareDialog: {
    view: later(async () => (await import('./course_session_pages')).CourseShareDialog),
    kind: 'sheet',
  },
} as const;
