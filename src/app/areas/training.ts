import { unbuilt } from '../unbuilt_page';

export const trainingRoutes = {
  '/pose_comparison': { ...unbuilt, orientation: 'landscape' },
} as const;
