import { unbuilt } from '../unbuilt_page';

/** Whoever builds one of these moves its line into `RouteMap` beside the page. */
declare module '../../platform/navigator' {
  interface RouteMap {
    '/main-page/device-list-page': { in: object | undefined };
    '/main-page/device-list-page/common-bind-page': { in: object | undefined };
    '/base_device_detail': { in: number };
    '/my_device': object;
    '/weight_bind': { in: object | undefined };
    '/device_info': { in: object | undefined };
    '/ota': { in: object | undefined };
    '/new_common_bind': { in: object | undefined };
    '/manual_bind': { in: object | undefined };
    '/manual_search_bind': { in: object | undefined };
    '/nomal_device': { in: object | undefined };
    '/softap_provision': { in: object | undefined };
  }
}

export const devicesRoutes = {
  '/main-page/device-list-page': unbuilt,
  '/main-page/device-list-page/common-bind-page': unbuilt,
  '/base_device_detail': unbuilt,
  '/my_device': unbuilt,
  '/weight_bind': unbuilt,
  '/device_info': unbuilt,
  '/ota': unbuilt,
  '/new_common_bind': { ...unbuilt, motion: 'rise', isSeeThrough: true },
  '/manual_bind': { ...unbuilt, motion: 'rise', isSeeThrough: true },
  '/manual_search_bind': unbuilt,
  '/nomal_device': unbuilt,
  '/softap_provision': unbuilt,
} as const;
