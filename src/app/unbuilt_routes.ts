import { later } from './later';

/** Screens of areas that are still to come. Whoever builds one moves its line into `RouteMap` beside the screen. */
declare module '../platform/navigator' {
  interface RouteMap {
    '/main-page/device-list-page': { in: object | undefined };
    '/main-page/device-list-page/common-bind-page': { in: object | undefined };
    '/base_device_detail': { in: object | undefined };
    '/setting': { in: object | undefined };
    '/PERSON_INFOMATION': { in: object | undefined };
    '/Statictics': { in: object | undefined };
    '/common': { in: object | undefined };
    '/video': { in: object | undefined };
    '/my_device': { in: object | undefined };
    '/about_us': { in: object | undefined };
    '/feekback': { in: object | undefined };
    '/feekback_list': { in: object | undefined };
    '/feekback_detail': { in: object | undefined };
    '/weight_bind': { in: object | undefined };
    '/weight_detail': { in: object | undefined };
    '/device_info': { in: object | undefined };
    '/ota': { in: object | undefined };
    '/rank': { in: object | undefined };
    '/js_game': { in: object | undefined };
    '/new_common_bind': { in: object | undefined };
    '/account': { in: object | undefined };
    '/all_course': { in: object | undefined };
    '/strong_man_plan_course': { in: object | undefined };
    '/goddess_project_course': { in: object | undefined };
    '/equipment_training_course': { in: object | undefined };
    '/course_info': { in: object | undefined };
    '/person_infomation_change': { in: object | undefined };
    '/sport_report': { in: object | undefined };
    '/manual_bind': { in: object | undefined };
    '/manual_search_bind': { in: object | undefined };
    '/category_course': { in: object | undefined };
    '/anim_course': { in: object | undefined };
    '/course_video': { in: object | undefined };
    '/all_anim': { in: object | undefined };
    '/qr_core': { in: object | undefined };
    '/nomal_device': { in: object | undefined };
    '/course_train_result': { in: object | undefined };
    '/pose_comparison': { in: object | undefined };
    '/training_history': { in: object | undefined };
    '/training_history_detail': { in: object | undefined };
    '/training_settlement': { in: object | undefined };
    '/softap_provision': { in: object | undefined };
    '/redeem_course': { in: object | undefined };
    '/redeem_classroom': { in: object | undefined };
    '/redeem_mine': { in: object | undefined };
    '/redeem_training_report': { in: object | undefined };
    '/redeem_training_report_detail': { in: object | undefined };
    '/training_leaderboard': { in: object | undefined };
  }
}

const view = later(async () => (await import('./areas/unbuilt')).Unbuilt);
const page = { view };
const sheet = { view, motion: 'rise', isSeeThrough: true } as const;
const instant = { view, motion: 'none' } as const;
const overlay = { view, motion: 'none', isSeeThrough: true } as const;

export const unbuiltRoutes = {
  '/main-page/device-list-page': page,
  '/main-page/device-list-page/common-bind-page': page,
  '/base_device_detail': page,
  '/setting': page,
  '/PERSON_INFOMATION': page,
  '/Statictics': page,
  '/common': page,
  '/video': page,
  '/my_device': page,
  '/about_us': page,
  '/feekback': page,
  '/feekback_list': page,
  '/feekback_detail': page,
  '/weight_bind': page,
  '/weight_detail': page,
  '/device_info': page,
  '/ota': page,
  '/rank': page,
  '/js_game': page,
  '/new_common_bind': sheet,
  '/account': page,
  '/all_course': page,
  '/strong_man_plan_course': page,
  '/goddess_project_course': page,
  '/equipment_training_course': page,
  '/course_info': page,
  '/person_infomation_change': page,
  '/sport_report': page,
  '/manual_bind': sheet,
  '/manual_search_bind': page,
  '/category_course': page,
  '/anim_course': overlay,
  '/course_video': instant,
  '/all_anim': page,
  '/qr_core': page,
  '/nomal_device': page,
  '/course_train_result': overlay,
  '/pose_comparison': page,
  '/training_history': page,
  '/training_history_detail': page,
  '/training_settlement': page,
  '/softap_provision': page,
  '/redeem_course': page,
  '/redeem_classroom': page,
  '/redeem_mine': page,
  '/redeem_training_report': page,
  '/redeem_training_report_detail': page,
  '/training_leaderboard': page,
};
