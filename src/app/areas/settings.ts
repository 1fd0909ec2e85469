import { later } from '../later';
import { unbuilt } from '../unbuilt_page';

/** Whoever builds one of these moves its line into `RouteMap` beside the page. */
declare module '../../platform/navigator' {
  interface RouteMap {
    '/setting': object;
    '/account': object;
    '/about_us': object;
    '/feekback': object;
    '/feekback_list': object;
    '/feekback_detail': { in: object | undefined };
  }
}

export const settingsRoutes = {
  '/test': { view: later(async () => (await import('./component_gallery')).ComponentGallery) },
  '/setting': unbuilt,
  '/PERSON_INFOMATION': { view: later(async () => (await import('./profile_pages')).PersonInfomation) },
  '/person_infomation_change': { view: later(async () => (await import('./profile_pages')).PersonInfomationChange) },
  '/sport_report': { view: later(async () => (await import('./profile_pages')).SportReport) },
  '/account': unbuilt,
  '/about_us': unbuilt,
  '/feekback': unbuilt,
  '/feekback_list': unbuilt,
  '/feekback_detail': unbuilt,
} as const;
