import { later } from '../later';

export const mainRoutes = {
  '/main-page': { view: later(async () => (await import('./main_pages')).Main) },
  '/setting_menu': { view: later(async () => (await import('./own_pages')).SettingMenu) },
} as const;
