import { unbuilt } from '../unbuilt_page';

/** Whoever builds one of these moves its line into `RouteMap` beside the page. */
declare module '../../platform/navigator' {
  interface RouteMap {
    '/all_course': object;
    '/strong_man_plan_course': object;
    '/goddess_project_course': object;
    '/equipment_training_course': object;
    '/course_info': { in: object | undefined };
    '/category_course': { in: object | undefined };
    '/all_anim': { in: object | undefined };
    '/anim_course': { in: object | undefined };
    '/course_video': { in: object | undefined };
    '/course_train_result': { in: object | undefined };
  }
}

export const coursesRoutes = {
  '/all_course': unbuilt,
  '/strong_man_plan_course': unbuilt,
  '/goddess_project_course': unbuilt,
  '/equipment_training_course': unbuilt,
  '/course_info': unbuilt,
  '/category_course': unbuilt,
  '/all_anim': unbuilt,
  '/anim_course': { ...unbuilt, motion: 'none', isSeeThrough: true },
  '/course_video': { ...unbuilt, motion: 'none', orientation: 'landscape' },
  '/course_train_result': { ...unbuilt, motion: 'none', isSeeThrough: true },
} as const;
