/**
 * Names in the key-value store. They are on people's phones already, so their spelling stays. What is the person's goes
 * with every logout; the phone's stays for whoever comes next.
 */
const owners = {
  LOGIN_RESPONSE: 'person',
  TEST: 'person',
  DEVICE_LIST: 'person',
  CURRENT_WEIGHT: 'person',
  INIT_WEIGHT: 'person',
  SOUND_STATE: 'person',
  IS_FIRST: 'person',
  IS_FIRST_USE: 'phone',
  VOB_MAX_GEAR: 'person',
  NEED_READ_OLD_CACHE: 'person',
  ENABLE_NOTIFACATION: 'person',
  AGREE_ALL_PERMISSION: 'phone',
  REJECTED_DEVICE_VERSIONS: 'person',
  RECENT_DEVICE_CATEGORY: 'person',
  IS_FIRST_CLICK_MODE_BY_FASCISGUN: 'phone',
  HAS_OPEN_IOS_HEATH_SETTING: 'person',
  REPORT_EVENT: 'person',
  LAST_STEP_DATE: 'person',
  LAST_TOTAL_STEPS: 'person',
  TODAY_STEPS: 'person',
  STEP_HISTORY: 'person',
  was_asked_for_steps: 'person',
  chosen_plan: 'person',
  running_step_count: 'phone', // If it began anew, the phone would seem to have been restarted.
  SMART_COACH_ENABLED: 'person',
  COACH_GENDER: 'person',
  is_first_use_notification: 'phone',
  is_old_login_read: 'phone',
  rx_course_progress: 'phone', // Each entry says whose it is.
  // What stands in these four says whose it is, and waits for that person.
  unsent_workouts: 'phone',
  running_workouts: 'phone',
  unsent_weighings: 'phone',
  unsent_reports: 'phone',
  pose_prefer_back_camera: 'phone',
  pose_coaching_advice_enabled: 'phone',
} as const;

export type StoredKey = keyof typeof owners;

export const removedAtLogout = (Object.keys(owners) as StoredKey[]).filter((key) => owners[key] === 'person');
