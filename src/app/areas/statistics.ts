import { later } from '../later';

export const statisticsRoutes = {
  '/Statictics': { view: later(async () => (await import('./statistics_pages')).Statistics) },
  '/rank': { view: later(async () => (await import('./statistics_pages')).Rank) },
  '/weight_detail': { view: later(async () => (await import('./statistics_pages')).WeightDetail) },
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
