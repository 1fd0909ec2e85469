import { later } from '../later';
import { unbuilt } from '../unbuilt_page';

/** Whoever builds one of these moves its line into `RouteMap` beside the page. */
declare module '../../platform/navigator' {
  interface RouteMap {
    '/Statictics': { in: object | undefined };
    '/rank': { in: object | undefined };
    '/weight_detail': { in: object | undefined };
  }
}

export const statisticsRoutes = {
  '/Statictics': unbuilt,
  '/rank': unbuilt,
  '/weight_detail': unbuilt,
  CustomSportDialog: { view: later(async () => (await import('./workout_sheets')).CustomSport), kind: 'sheet' },
  LLSportDialog: { view: later(async () => (await import('./workout_sheets')).LLSport), kind: 'sheet' },
  QX47GroupSettingDialog: {
    view: later(async () => (await import('./workout_sheets')).QX47GroupSettingDialog),
    kind: 'sheet',
  },
  QX47PauseDialog: {
    view: later(async () => (await import('./workout_sheets')).QX47Pause),
    kind: 'sheet',
    refuses: ['back', 'outside', 'drag'],
  },
  LooperTimesDialog: { view: later(async () => (await import('./workout_sheets')).LooperTimesDialog), kind: 'sheet' },
  UnpackingVideoDialog: { view: later(async () => (await import('./workout_sheets')).Unpacking), kind: 'dialog' },
} as const;
