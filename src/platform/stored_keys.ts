/** Names in the key-value store. They are on people's phones already, so their spelling stays. */
const koCacheKeys = [
  'LOGIN_RESPONSE',
  'TEST',
  'DEVICE_LIST',
  'CURRENT_WEIGHT',
  'INIT_WEIGHT',
  'SOUND_STATE',
  'IS_FIRST',
  'IS_FIRST_USE',
  'VOB_MAX_GEAR',
  'NEED_READ_OLD_CACHE',
  'ENABLE_NOTIFACATION',
  'AGREE_ALL_PERMISSION',
  'REJECTED_DEVICE_VERSIONS',
  'RECENT_DEVICE_CATEGORY',
  'IS_FIRST_CLICK_MODE_BY_FASCISGUN',
  'HAS_OPEN_IOS_HEATH_SETTING',
  'REPORT_EVENT',
  'LAST_STEP_DATE',
  'LAST_TOTAL_STEPS',
  'TODAY_STEPS',
  'STEP_HISTORY',
  'SMART_COACH_ENABLED',
  'COACH_GENDER',
] as const;

const keptAtLogout: readonly string[] = ['IS_FIRST_USE', 'IS_FIRST_CLICK_MODE_BY_FASCISGUN', 'AGREE_ALL_PERMISSION'];

export const removedAtLogout = koCacheKeys.filter((key) => !keptAtLogout.includes(key));

/** The others are not touched by a logout: whoever owns one of them that tells of a person listens for it. */
export type StoredKey =
  | (typeof koCacheKeys)[number]
  | 'is_first_use_notification'
  | 'is_old_login_read'
  | 'rx_course_progress'
  | 'pose_prefer_back_camera';
