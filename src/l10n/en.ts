import { bodyReport } from './en/body_report';
import { classroom } from './en/classroom';
import { coaching } from './en/coaching';
import { courses } from './en/courses';
import { deviceBinding } from './en/device_binding';
import { deviceKinds } from './en/device_kinds';
import { deviceNames } from './en/device_names';
import { deviceSounds } from './en/device_sounds';
import { devices } from './en/devices';
import { firstScreen } from './en/first_screen';
import { history } from './en/history';
import { main } from './en/main';
import { media } from './en/media';
import { posture } from './en/posture';
import { settings } from './en/settings';
import { shared } from './en/shared';
import { statistics } from './en/statistics';
import { training } from './en/training';
import { unshown } from './en/unshown';

/** The English texts, a file for each area. Keys are the contract with the rest of the app, odd spellings included. */
export const en = {
  ...firstScreen,
  ...shared,
  ...coaching,
  ...training,
  ...history,
  ...classroom,
  ...main,
  ...devices,
  ...deviceBinding,
  ...deviceKinds,
  ...deviceNames,
  ...deviceSounds,
  ...statistics,
  ...bodyReport,
  ...courses,
  ...settings,
  ...posture,
  ...media,
  ...unshown,
};
