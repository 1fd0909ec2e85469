import { later } from '../later';

export const postureRoutes = {
  '/posture_baseline': { view: later(async () => (await import('./posture_pages')).PostureBaseline) },
} as const;
