import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { standInBackend } from '../../server/stand_in.ts';
import { addDays, localDay } from '../platform/local_time';
import { AccountNet } from './account_net';
import { CourseNet } from './course_net';
import { DeviceNet } from './device_net';
import { FeedbackNet } from './feedback_net';
import { fetchJson } from './fetch_json';
import { HistoryNet } from './history_net';
import { HomeNet } from './home_net';
import { ProfileNet } from './profile_net';
import { RedeemNet } from './redeem_net';
import { today } from './redeem_plans';
import type { Reply } from './reply';
import { RestClient } from './rest_client';
import { TrackNet } from './track_net';

let server: Server;
let host: string;

beforeAll(async () => {
  server = createServer(standInBackend().app);
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  host = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterAll(() => server.close());

/** Everything the app can ask for, as the person with this phone number. */
async function signIn(phone: string) {
  const session = {
    userId: null as number | null,
    token: null as string | null,
    sessionGeneration: 1,
    sessionAbandoned: false,
    renew: (token: string) => (session.token = token),
    end: () => {},
  };
  const client = new RestClient(`${host}/fit/`, session);
  const app = {
    account: new AccountNet(client),
    profile: new ProfileNet(client),
    home: new HomeNet(client),
    devices: new DeviceNet(client),
    history: new HistoryNet(client),
    courses: new CourseNet(client),
    feedback: new FeedbackNet(client),
    track: new TrackNet(client),
    classroom: new RedeemNet(client),
    session,
  };
  const user = await got(app.account.codeLogin(phone, phone.slice(-6)));
  Object.assign(session, { userId: user!.userId, token: user!.token });
  return app;
}

async function got<T>(request: Promise<Reply<T>>): Promise<T> {
  const reply = await request;
  if (!reply.ok) throw new Error(`${reply.why}: ${reply.message}`);
  return reply.data;
}

type App = Awaited<ReturnType<typeof signIn>>;
const any = expect.anything();

test.each<[name: string, ask: (app: App) => Promise<Reply<unknown>>, answer: unknown]>([
  ['sendCode', ({ account }) => account.sendCode('13800138001'), null],
  ['login', ({ account }) => account.login('13800138001', 'kestune'), { phone: '13800138001', token: any }],
  ['hasPassword', ({ account }) => account.hasPassword(), true],
  ['queryPersonalInformation', ({ profile }) => profile.queryPersonalInformation(1), [{ phone: '13800138001' }]],
  ['queryInitialBodyWeight', ({ profile }) => profile.queryInitialBodyWeight(1), [{ bodyWeight: '61' }]],
  ['index', ({ home }) => home.index(), { advertList: [{ picture: any }] }],
  ['appFindIndex2', ({ home }) => home.appFindIndex2(), { strongManList: [{ imageUrl: any }, any] }],
  ['upgrade', ({ home }) => home.upgrade('2.1.0'), { version: '2.1.0', showTip: '否' }],
  ['queryDeviceOTA', ({ devices }) => devices.queryDeviceOTA('焰跃跳绳', 'UMCA'), { versionCode: '3.2' }],
  ['rank', ({ history }) => history.rank('焰跃跳绳', 'month'), { topDatas: expect.any(Array) }],
  ['queryVideo', ({ courses }) => courses.queryVideo({ courseId: '1' }), [{ materialName: '自重力量入门：深蹲' }, any]],
  ['queryCategoryCourse', ({ courses }) => courses.queryCategoryCourse('单杠', '动作分类'), [{ anims: '1,2,3' }, any]],
  ['queryAnimCourse', ({ courses }) => courses.queryAnimCourse('2,3', ''), [{ title: '深蹲' }, { title: '开合跳' }]],
  ['addTrackList', ({ track }) => track.addTrackList([]), null],
  ['discover', ({ classroom }) => classroom.discover(), { intro: { title: any } }],
  [
    'bundles',
    ({ classroom }) => classroom.bundles(),
    expect.arrayContaining([expect.objectContaining({ id: 'posture' })]),
  ],
  ['opts', ({ classroom }) => classroom.opts(), expect.arrayContaining([expect.objectContaining({ kind: 'brand' })])],
  ['courses', ({ classroom }) => classroom.courses({ level: '4', brand: 'orvane' }), [{ title: '狂野动物式徒手' }]],
  [
    'detail',
    ({ classroom }) => classroom.detail('KT001'),
    { lessons: [{ videoMd5: expect.stringMatching(/^\w{32}$/) }] },
  ],
  ['no such course', ({ classroom }) => classroom.detail('KT999'), null],
])('%s', async (_, ask, answer) => {
  const data = await got(ask(await signIn('13800138001')));
  if (answer === null) expect(data).toBeNull();
  else if (typeof answer === 'object') expect(data).toMatchObject(answer);
  else expect(data).toBe(answer);
});

test('an account is registered, gets a new password and moves to another phone number', async () => {
  const { account, session } = await signIn('13800138002');
  const registration = { userName: '小岚', phone: '13711112222', password: 'secret_1', code: '112222' };
  await got(account.register(registration));
  expect(await got(account.login('13711112222', 'secret_1'))).toMatchObject({ userName: '小岚', password: null });
  expect(await account.register(registration)).toMatchObject({ ok: false, why: 'refused', message: '该手机号已注册' });

  await got(account.resetPassword({ ...registration, userName: '', password: 'secret_2' }));
  expect(await account.login('13711112222', 'secret_1')).toMatchObject({ ok: false, why: 'refused' });
  const binding = { phone: '13711112222', extra: '' };
  expect(await got(account.pwdBind({ ...binding, password: 'secret_2' }))).toMatchObject({ userName: '小岚' });
  expect(await got(account.codeBind({ ...binding, code: '112222' }))).toMatchObject({ userName: '小岚' });

  expect(await got(account.queryUserByPhone('13711113333', '113333'))).toBeNull();
  expect(await got(account.queryUserByPhone('13900139000', '139000'))).toMatchObject({ userName: '阿哲' });
  const moved = await got(account.phoneBind('13900139000', '139000'));
  expect(moved).toMatchObject({ phone: '13900139000', userId: session.userId });

  session.token = moved!.token;
  await got(account.logout());
  expect(await got(account.codeLogin('13900139000', '139000'))).toMatchObject({ sex: null });
});

test('WeChat and Apple identities are bound, found and let go', async () => {
  const { account } = await signIn('13800138003');
  expect(await got(account.wxLogin('wx-lan'))).toMatchObject({ phone: null, openIdWX: 'wx-lan' });
  expect(await got(account.queryUserByWX('wx-lan'))).toMatchObject({ phone: null });
  expect(await got(account.wxBind('wx-lan'))).toMatchObject({ phone: '13800138003', openIdWX: 'wx-lan' });
  expect(await got(account.queryUserByWX('wx-lan'))).toBeNull();
  expect(await got(account.wxUnBind())).toMatchObject({ openIdWX: null });
  expect(await got(account.appleBind('apple-lan'))).toMatchObject({ openIdApple: 'apple-lan' });
});

test('the profile, the picture and the weight are kept', async () => {
  const { profile } = await signIn('13800138004');
  await got(profile.updatePersonalInformation({ signature: '加油', age: '' }));
  expect(await got(profile.queryPersonalInformation(1))).toMatchObject([{ signature: '加油', age: '29' }]);

  const address = await got(profile.uploadFile(new Blob(['<svg/>'], { type: 'image/svg+xml' }), 'album/me.svg'));
  expect(address).toMatch(/\/me\.svg$/);
  expect(await (await fetch(address!)).text()).toBe('<svg/>');

  await got(profile.addBodyWeight({ userId: 1, bodyWeight: 56.5, adc: 498 }));
  expect((await got(profile.queryBodyWeight(1)))![0]).toMatchObject({ bodyWeight: '56.5', adc: 498 });
});

test('devices are bound, changed and let go', async () => {
  const { devices } = await signIn('13800130000');
  expect(await got(devices.homeIndex())).toEqual([]);
  await got(devices.bind({ deviceName: '单杠', deviceCategory: '单杠', bluetoothAddress: 'C8:47:8C:00:00:01' }));
  const { id } = (await got(devices.homeIndex()))![0]!;
  await got(devices.updateDeviceName(id, '门框上的单杠'));
  await got(devices.updateDeviceVersion(id, '1.2'));
  await got(devices.updateDeviceProductType(id, 'GUPE'));
  const changed = { deviceName: '门框上的单杠', moduleVersion: '1.2', productType: 'GUPE', isBind: '是' };
  expect(await got(devices.homeIndex())).toMatchObject([changed]);
  await got(devices.unbind({ id, deviceCategory: '单杠' }));
  expect(await got(devices.homeIndex())).toEqual([]);

  await got(devices.bindNomal('健身滑板(标准款)'));
  expect(await got(devices.queryNomalBindDevice())).toEqual([{ deviceCategory: '健身滑板(标准款)', isBind: '是' }]);
  await got(devices.unbindNomal('健身滑板(标准款)'));
  expect(await got(devices.queryNomalBindDevice())).toEqual([]);
});

test('a workout joins the others of its day, and feedback its history', async () => {
  const { history, feedback } = await signIn('13800138005');
  const day = localDay(Date.now());
  const workout = { exerciseTime: 60, exerciseNumber: 12, burnCalories: 5, deviceType: '单杠', todayDate: '' };
  await got(history.addPushUps(workout));
  expect(await got(history.addPushUps(workout))).toMatchObject({ exerciseNumber: 12, todayDate: day });
  const rows = await got(history.queryPushUps({ deviceType: '单杠', startDate: '2020-01-01', endDate: day }));
  expect(rows!.length).toBeGreaterThan(500);
  expect(rows!.at(-1)).toMatchObject({ exerciseNumber: 24, exerciseTime: 120, todayDate: day });

  const message = { feedbackContent: '声音再大一点就好了', feedbackType: 1 };
  await got(feedback.addFeedback({ feedbackUserId: 1, phone: '13800138005', ...message }));
  expect((await got(feedback.queryFeedbackHistory()))![0]).toMatchObject(message);
});

test('favourites and plans follow the person', async () => {
  const { classroom } = await signIn('13800138006');
  expect(await got(classroom.toggleFavorite('KT001'))).toBe(true);
  expect((await got(classroom.favorites())).map(({ courseCode }) => courseCode)).toContain('KT001');
  expect(await got(classroom.toggleFavorite('KT001'))).toBe(false);
  expect((await got(classroom.mine())).length).toBeGreaterThan(5);

  const plan = (await got(classroom.planDetail(1)))!;
  expect(plan).toMatchObject({ id: 1, todayDayNo: 9 });
  expect(today(plan)).toMatchObject({ dayNo: 9, done: false });
  await got(classroom.uploadTrainingReport({ reportUuid: 'a', courseCode: today(plan)!.courseCode }));
  expect(today((await got(classroom.planDetail(1)))!)).toMatchObject({ done: true });

  await got(classroom.joinPlan(2));
  await got(classroom.checkinPlan(2, 1));
  expect((await got(classroom.plans())).map(({ active, doneDays }) => [active, doneDays])).toEqual([
    [true, 6],
    [true, 1],
    [false, 0],
  ]);
});

test('training reports are kept, ranked, shared and deleted', async () => {
  const { classroom, session } = await signIn('13800138007');
  const pages = [1, 2].map((pageNo) => got(classroom.trainingReportList({ pageNo, pageSize: 7 })));
  const reports = (await Promise.all(pages)).flat();
  expect(new Set(reports.map((report) => report?.id)).size).toBe(14);
  const ranked = await got(classroom.trainingLeaderboard(7, 'kcal'));
  expect(ranked.find(({ userId }) => userId === session.userId)).toMatchObject({ sessionCount: expect.any(Number) });

  const body = { reportUuid: 'b', courseCode: 'KT001', startedAt: `${localDay(addDays(Date.now(), -1))} 08:00:00` };
  const { id } = (await got(classroom.uploadTrainingReport({ ...body, rxReport: { kcal: 18 } }))) as { id: number };
  const again = { ...body, rxReport: { kcal: 18 }, aiSummary: '很稳', segments: { v: 1, session: {} } };
  expect(await got(classroom.uploadTrainingReport(again))).toEqual({ id, updated: true });
  expect(await got(classroom.trainingReportDetail(id))).toMatchObject({
    kcal: 18,
    aiSummary: '很稳',
    rxReportJson: '{"kcal":18}',
    segmentsJson: '{"v":1,"session":{}}',
  });

  const { path } = await got(classroom.createReportClaimTicket(id));
  expect(await (await fetch(`${host}/fit/${String(path)}`)).text()).toContain('很稳');
  await got(classroom.deleteTrainingReport(id));
  expect(await got(classroom.trainingReportDetail(id))).toBeNull();
});

test('the files of a lesson are there', async () => {
  const { classroom } = await signIn('13800138008');
  const [lesson] = (await got(classroom.detail('KT001')))!.lessons;
  expect(await fetchJson(lesson!.jsonUrl!)).toMatchObject({ courseId: 'demo_warm_up' });
  expect(await fetchJson(`${host}/media/nothing.json`)).toBeNull();
  expect(await fetchJson('')).toBeNull();
  await expect(fetchJson(`${host}/veltrano_website/veltrano_privacy.html`)).rejects.toThrow();
});
