import { guarded } from '../log';

/** Missing where the app came over an unprotected connection */
type Motion = { requestPermission?(): Promise<PermissionState> } | undefined;

/** Newer browsers ask before they tell how the phone moves, and only in a tap. */
export const askForMotion = () => guarded('motion', () => (window.DeviceMotionEvent as Motion)?.requestPermission?.());
