import { later } from '../later';

export const trainingRoutes = {
  '/pose_comparison': {
    view: later(async () => (await import('./training_pages')).Training),
    orientation: 'landscape',
  },
} as const;
