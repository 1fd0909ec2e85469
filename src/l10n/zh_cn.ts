import type { en } from './en';
import { bodyReport } from './zh_cn/body_report';
import { classroom } from './zh_cn/classroom';
import { coaching } from './zh_cn/coaching';
import { courses } from './zh_cn/courses';
import { deviceBinding } from './zh_cn/device_binding';
import { deviceKinds } from './zh_cn/device_kinds';
import { deviceNames } from './zh_cn/device_names';
import { deviceSounds } from './zh_cn/device_sounds';
import { devices } from './zh_cn/devices';
import { firstScreen } from './zh_cn/first_screen';
import { history } from './zh_cn/history';
import { main } from './zh_cn/main';
import { media } from './zh_cn/media';
import { posture } from './zh_cn/posture';
import { settings } from './zh_cn/settings';
import { shared } from './zh_cn/shared';
import { statistics } from './zh_cn/statistics';
import { training } from './zh_cn/training';
import { unshown } from './zh_cn/unshown';

/** The Chinese texts, in the same files as the English ones. */
export const zhCN: Record<keyof typeof en, string> = {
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
