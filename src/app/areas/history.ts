import { unbuilt } from '../unbuilt_page';

/** Whoever builds one of these moves its line into `RouteMap` beside the page. */
declare module '../../platform/navigator' {
  interface RouteMap {
    '/training_history': object;
    '/training_history_detail': { in: { id: string; cloudId?: number } };
    '/training_settlement': { in: { id: string; cloudId?: number } };
  }
}

export const historyRoutes = {
  '/training_history': unbuilt,
  '/training_history_detail': unbuilt,
  '/training_settlement': unbuilt,
} as const;
