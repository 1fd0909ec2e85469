import type { AnimCourse, CategoryCourse } from '../backend/course_net';
import { newDeviceModel } from '../backend/device_model';
import type { CourseInfo, FindIndex2Data } from '../backend/home_net';
import { noUser } from '../backend/login_response';
import { kindOf, plainKinds } from '../devices/catalogue';
import type { Route, RouteName } from '../platform/navigator';
import type { CustomCourseData } from '../screens/courses/course_run';
import type { dialogRoutes } from '../ui/dialogs/dialog_routes';
import { routes } from './routes';

/** Dialogs have their own place on "/test". */
type Screen = Exclude<RouteName, keyof typeof dialogRoutes | 'PrivacyPolicyDialog'>;
type In<N extends RouteName> = Route<N>['arguments'];

type Samples = { [N in Screen as undefined extends In<N> ? never : N]: In<N> } & { [N in Screen]?: In<N> };

const firmware = {
  versionCode: '3.2',
  upgradeZh: '优化连接稳定性，计数更准确。',
  upgradeEn: 'Steadier connection, better counting.',
  upgradeLink: '/media/firmware.bin',
};

const move = (clip: string, mode: string, lengthInMilliseconds: number): AnimCourse => ({
  id: 1,
  title: { side_raise: '侧平举', squat: '深蹲' }[clip] ?? clip,
  imageUrl: `/media/covers/${clip}.webp`,
  videoLink: `/media/${clip}.mp4`,
  level: 3,
  loopTimes: 2,
  repeatTimes: 1,
  muscleImpact: null,
  explain: null,
  breakTime: 10,
  mode,
  mets: 5,
  lengthInMilliseconds,
});

const courseRun: CustomCourseData = {
  imageUrl: '/media/covers/hiit.webp',
  title: '十分钟燃脂',
  level: 3,
  rounds: 2,
  animCourseList: [move('side_raise', 'Mode_A', 8000), move('squat', 'Mode_C', 6000)],
  type: '分类视频',
  breakTime: 15,
};

const explain = JSON.stringify([
  { title: '动作要领', content: '双脚与肩同宽，臀部向后坐，膝盖朝向脚尖。' },
  { title: '呼吸', content: '下蹲吸气，站起呼气。' },
  { title: '注意事项', content: '出现疼痛请停止。' },
]);

const categoryCourse: CategoryCourse = {
  type: '分类视频',
  title: '十分钟燃脂',
  imageUrl: '/media/covers/hiit.webp',
  level: 3,
  explain,
  anims: '7,9,10',
  breakTime: 15,
  rounds: 2,
  loops: '1,1,2',
};

const freeCourse = (id: number, title: string, cover: string): CourseInfo => ({
  id,
  title,
  content: '减脂 · 塑形',
  imageUrl: `/media/covers/${cover}.webp`,
  level: id,
  explain: '训练目标：建立正确的动作模式。\n练习前准备：留出两米见方的空地。',
});
const strength = freeCourse(1, '自重力量入门', 'bodyweight');
const core = freeCourse(3, '马甲线养成', 'core');
const dumbbells = freeCourse(5, '哑铃全身训练', 'dumbbells');
const freeCourses: FindIndex2Data = {
  strongManList: [strength],
  goddessList: [core],
  aerobicFatReductionList: [freeCourse(4, '低冲击燃脂', 'side_steps')],
  equipmentTrainingList: [dumbbells],
  fitnessAccessoriesList: [],
};

const authConflict: In<'/auth_conflict'> = {
  platform: 'weixin',
  code: 'demo',
  otherUserData: { ...noUser, userName: '运动达人9000', sex: '女' },
  type: 'login', // Ends on the main page: the account page, where it would else go back to, isn't open.
};

const trainedRound = [
  { duration: 16_000, kcal: 1.3, title: '侧平举' },
  { duration: 12_000, kcal: 1, title: '深蹲' },
];

/**
 * What screens are opened with against the stand-in backend, as a signed-in member. "/test" has a button for each screen,
 * and a journey opens them all.
 */
export const routeSamples: Samples = {
  '/resetPassword': { phone: '13800138000' },
  '/code_bind': { extra: '' },
  '/pwd_bind': { extra: '' },
  '/phone_bind': { type: 'login' },
  '/auth_conflict': authConflict,
  '/auth_conflict_comfirm': authConflict,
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
  '/Statictics': { deviceType: '焰跃跳绳' },
  '/rank': { deviceType: '焰跃跳绳' },
  CustomSportDialog: {
    count: 120,
    time: 90,
    kcal: 12.34,
    averageSpeed: 80,
    device: newDeviceModel(kindOf('qx_47')),
  },
  LLSportDialog: {
    count: 2400,
    time: 1200,
    kcal: 215.4,
    averageSpeed: 120,
    currentJumps: 30,
    maxJumps: 412,
    maxSpeed: 168,
    trips: 12,
  },
  QX47GroupSettingDialog: { groups: 6, reps: 20, restSeconds: 30 },
  QX47PauseDialog: { trainSeconds: 45, averageSpeed: 30, restSeconds: 30, currentGroup: 1, totalGroups: 6 },
  '/feekback_detail': {
    data: {
      feedbackContent: '深蹲时膝盖的提示很有用，希望也能提醒我呼吸。',
      feedbackDate: '2026-03-02 19:20:11',
      feedbackType: 1,
    },
  },
  '/all_course': { data: freeCourses },
  '/strong_man_plan_course': { data: freeCourses },
  '/goddess_project_course': { data: freeCourses },
  '/equipment_training_course': { data: freeCourses },
  '/course_info': { data: strength, hasLevel: true },
  '/category_course': { data: categoryCourse },
  '/all_anim': { deviceCategory: '变形健身车' },
  '/anim_course': {
    data: { ...move('squat', 'Mode_C', 6000), explain, muscleImpact: '00000000111000' },
    canExercise: true,
  },
  '/course_video': { data: courseRun },
  '/course_train_result': { data: courseRun, roundDataList: [trainedRound, trainedRound] },
  LooperTimesDialog: { actionCount: 12, duration: 30 },
};

export const screenNames = (Object.keys(routes) as RouteName[]).filter(
  (name) => !/^(Ko\w+|PrivacyPolicy)Dialog\d?$/.test(name),
) as Screen[];
