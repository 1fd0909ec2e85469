import { later } from '../later';
import { unbuilt } from '../unbuilt_page';

/** Whoever builds one of these moves its line into `RouteMap` beside the page. */
declare module '../../platform/navigator' {
  interface RouteMap {
    '/qr_core': object;
    '/common': object;
  }
}

export const mediaRoutes = {
  '/html_show': { view: later(async () => (await import('./media_pages')).HtmlShow) },
  '/video': { view: later(async () => (await import('./video_pages')).Video) },
  '/js_game': { view: later(async () => (await import('./game_pages')).JSGame) },
  '/qr_core': unbuilt,
  '/common': unbuilt,
} as const;
