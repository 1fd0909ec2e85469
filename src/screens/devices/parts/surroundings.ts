import { createContext } from 'preact';
import type { CourseNet } from '../../../backend/course_net';
import type { KoBuleManager } from '../../../devices/ko_bule_manager';
import type { MusicStore } from '../../../devices/music_store';
import type { SoundStore } from '../../../devices/sound_store';
import type { Route } from '../../../platform/navigator';
import type { TrackStore } from '../../../stores/track_store';

/** What parts of device pages need beside the device's controller, so that every page needn't hand it on. */
export interface DevicePageSurroundings {
  page: Pick<Route, 'isCovered'>;
  manager: Pick<KoBuleManager, 'bleEnvController'>;
  music: MusicStore;
  sounds: Pick<SoundStore, 'soundState' | 'next'>;
  courses: Pick<CourseNet, 'queryVideo' | 'queryCategoryCourse'>;
  track: Pick<TrackStore, 'trackBegin' | 'trackEnd'>;
}

/** Given by the frame around each device page. */
export const DevicePageSurroundings = createContext({} as DevicePageSurroundings);
