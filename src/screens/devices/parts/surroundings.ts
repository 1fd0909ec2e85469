import { createContext } from 'preact';
import type { KoBuleManager } from '../../../devices/ko_bule_manager';

/** What parts of device pages need beside the device's controller, so that every page needn't hand it on. */
export interface DeviceSurroundings {
  manager: Pick<KoBuleManager, 'bleEnvController'>;
}

/** Given by the frame around each device page. */
export const DeviceSurroundings = createContext({} as DeviceSurroundings);
