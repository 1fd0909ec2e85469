import { later } from '../later';

export const historyRoutes = {
  '/training_history': { view: later(async () => (await import('./history_pages')).TrainingHistory) },
  '/training_history_detail': { view: later(async () => (await import('./history_pages')).TrainingHistoryDetail) },
  '/training_settlement': { view: later(async () => (await import('./history_pages')).TrainingSettlement) },
  ReportLinkDialog: { view: later(async () => (await import('./history_pages')).ReportLinkDialog), kind: 'dialog' },
} as const;
