import { guarded } from '../log';

type Motion = typeof DeviceMotionEvent & { requestPermission?(): Promise<PermissionState> };

/** Newer browsers ask before they tell how the phone moves, and only in a tap. */
export const askForMotion = () => guarded('motion', () => (DeviceMotionEvent as Motion).requestPermission?.());
