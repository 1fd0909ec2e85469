import { newDeviceModel } from '../backend/device_model';
import { kindOf, plainKinds } from '../devices/catalogue';
import type { Route, RouteName } from '../platform/navigator';
import type { dialogRoutes } from '../ui/dialogs/dialog_routes';
import { unbuilt } from './unbuilt_page';
import { routes } from './routes';

/** Dialogs have their own place on "/test". */
type Screen = Exclude<RouteName, keyof typeof dialogRoutes | 'PrivacyPolicyDialog'>;
type In<N extends RouteName> = Route<N>['arguments'];

type Samples = { [N in Screen as undefined extends In<N> ? never : N]: In<N> } & { [N in Screen]?: In<N> };

const firmware = {
  id: 1,
  versionCode: '3.2',
  upgradeZh: '优化连接稳定性，计数更准确。',
  upgradeEn: 'Steadier connection, better counting.',
  packageName: 'UMCA_3.2.bin',
  upgradeLink: '/media/firmware.bin',
};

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
  '/video': { link: `${location.origin}/media/squat.mp4` },
  '/js_game': { html: 'assets/html/TarvexGame/Brontal/maze/maze.html', title: 'gameMaze', orientation: 'landscape' },
  '/pose_comparison': {
    title: '全身热身',
    link: `${location.origin}/media/warm_up.mp4`,
    id: 'demo_warm_up',
    jsonUrl: '/media/course_kb/demo_warm_up.json',
    courseCode: 'KT001',
    courseTitle: '居家燃脂入门',
    lessonId: 101,
    lessonTitle: '全身热身',
    lessonKcal: 60,
    durationSec: 600,
    lessonCount: 3,
    bodyPart: '肩部、髋部、腿部',
    trainGoal: '唤醒全身。提高心率。',
    prepareText: '站在镜头前，让全身入镜。调整好呼吸。',
  },
  '/redeem_course': { courseCode: 'KT001' },
  '/redeem_bundle': { bundleId: 'posture' },
  '/redeem_training_report_detail': { id: 17 },
  '/training_history_detail': { id: 'demo' },
  '/training_settlement': { id: 'demo' },
  ReportLinkDialog: { link: `${location.origin}/fit/h5/report?ticket=demo` },
  '/base_device_detail': 71,
  '/main-page/device-list-page/common-bind-page': '焰跃跳绳',
  '/weight_bind': newDeviceModel(kindOf('weight')),
  '/device_info': { id: 71 },
  '/ota': { otaData: firmware, deviceCategory: '焰跃跳绳' },
  '/new_common_bind': { deviceModel: null },
  '/nomal_device': { data: { ...plainKinds[2], isBind: true } },
  '/softap_provision': {
    alreadyBound: true,
    mac: 'C8:47:8C:55:0A:7E',
    deviceCategory: '智能健身车',
    deviceName: '智能健身车',
    wifiStatus: 'unknown',
  },
  CustomSportDialog: {
    count: 120,
    time: 90,
    kcal: 12.34,
    averageSpeed: 80,
    device: newDeviceModel(kindOf('qx_47')),
  },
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
