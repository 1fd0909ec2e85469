import { later } from '../later';

export const mediaRoutes = {
  '/html_show': { view: later(async () => (await import('./media_pages')).HtmlShow) },
  '/video': { view: later(async () => (await import('./video_pages')).Video) },
  '/js_game': { view: later(async () => (await import('./game_pages')).JSGame) },
  '/qr_core': { view: later(async () => (await import('../../screens/media/placeholder_pages')).QRCodePage) },
  '/common': { view: later(async () => (await import('../../screens/media/placeholder_pages')).CommonView) },
} as const;
