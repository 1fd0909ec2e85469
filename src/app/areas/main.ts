import { later } from '../later';
import { unbuilt } from '../unbuilt_page';

/** Whoever builds one of these moves its line into `RouteMap` beside the page. */
declare module '../../platform/navigator' {
  interface RouteMap {
    '/setting_menu': object;
  }
}

export const mainRoutes = {
  '/main-page': { view: later(async () => (await import('./main_pages')).Main) },
  '/setting_menu': unbuilt,
} as const;
