import type { Route, RouteName } from '../platform/navigator';
import type { dialogRoutes } from '../ui/dialogs/dialog_routes';
import { unbuilt } from './unbuilt_page';
import { routes } from './routes';

/** Dialogs have their own place on "/test". */
type Screen = Exclude<RouteName, keyof typeof dialogRoutes | 'PrivacyPolicyDialog'>;
type In<N extends RouteName> = Route<N>['arguments'];

type Samples = { [N in Screen as undefined extends In<N> ? never : N]: In<N> } & { [N in Screen]?: In<N> };

/**
 * What screens are opened with against the stand-in backend, as a signed-in member. "/test" has a button for each screen,
 * and a journey opens them all.
 */
export const routeSamples: Samples = {
  '/resetPassword': { phone: '13800138000' },
  '/code_bind': { extra: '' },
  '/pwd_bind': { extra: '' },
  '/phone_bind': { type: 'login' },
  '/auth_conflict': { platform: 'weixin', code: 'demo', otherUserData: null, type: 'auth' },
  '/auth_conflict_comfirm': { platform: 'weixin', code: 'demo', otherUserData: null, type: 'auth' },
  '/html_show': { title: 'Privacy Policy', url: '/veltrano_website/veltrano_term_service.html' },
  '/video': { link: '/media/squat.mp4' },
  '/redeem_course': { courseCode: 'KT001' },
  '/training_history_detail': { id: 'demo' },
  '/training_settlement': { id: 'demo' },
  '/base_device_detail': 0,
  CustomSportDialog: { count: 120, time: 90, kcal: 12, averageSpeed: 80 },
  LLSportDialog: {
    count: 120,
    time: 90,
    kcal: 12,
    averageSpeed: 80,
    currentJumps: 30,
    maxJumps: 90,
    maxSpeed: 130,
    trips: 2,
  },
  QX47GroupSettingDialog: { groups: 6, reps: 20, restSeconds: 30 },
  QX47PauseDialog: { trainSeconds: 45, averageSpeed: 30, restSeconds: 30, currentGroup: 1, totalGroups: 6 },
  LooperTimesDialog: { actionCount: 12, duration: 30 },
};

/** Those that are built. */
export const screenNames = (Object.keys(routes) as RouteName[]).filter(
  (name) => routes[name].view !== unbuilt.view && !/^(Ko\w+|PrivacyPolicy)Dialog\d?$/.test(name),
) as Screen[];
