import { later } from '../later';
import { unbuilt } from '../unbuilt_page';

/** Whoever builds one of these moves its line into `RouteMap` beside the page. */
declare module '../../platform/navigator' {
  interface RouteMap {
    '/training_history_detail': { in: { id: string; cloudId?: number } };
  }
}

export const historyRoutes = {
  '/training_history': { view: later(async () => (await import('./history_pages')).TrainingHistory) },
  '/training_history_detail': unbuilt,
  '/training_settlement': { view: later(async () => (await import('./history_pages')).TrainingSettlement) },
  ReportLinkDialog: { view: later(async () => (await import('./history_pages')).ReportLinkDialog), kind: 'dialog' },
} as const;
