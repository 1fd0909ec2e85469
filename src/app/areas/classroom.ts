import { unbuilt } from '../unbuilt_page';

/** Whoever builds one of these moves its line into `RouteMap` beside the page. */
declare module '../../platform/navigator' {
  interface RouteMap {
    '/redeem_classroom': object;
    '/redeem_course': { in: { courseCode: string | number } };
    '/redeem_filter': { in: object | undefined };
    '/redeem_bundle': { in: object | undefined };
    '/redeem_favorite': object;
    '/redeem_plan': { in: object | undefined };
    '/redeem_mine': object;
    '/redeem_training_report': object;
    '/redeem_training_report_detail': { in: object | undefined };
    '/training_leaderboard': object;
  }
}

export const classroomRoutes = {
  '/redeem_classroom': unbuilt,
  '/redeem_course': unbuilt,
  '/redeem_filter': unbuilt,
  '/redeem_bundle': unbuilt,
  '/redeem_favorite': unbuilt,
  '/redeem_plan': unbuilt,
  '/redeem_mine': unbuilt,
  '/redeem_training_report': unbuilt,
  '/redeem_training_report_detail': unbuilt,
  '/training_leaderboard': unbuilt,
} as const;
