import { beforeEach, expect, test, vi } from 'vitest';
import * as z from 'zod/mini';
import { CourseNet } from './course_net';
import { deviceModel, newDeviceModel } from './device_model';
import { DeviceNet } from './device_net';
import { FeedbackNet } from './feedback_net';
import { HistoryNet } from './history_net';
import { HomeNet } from './home_net';
import { loginResponse, noUser } from './login_response';
import { historyWeight, ProfileNet } from './profile_net';
import { rxCourseItem } from './redeem_courses';
import type { RestClient } from './rest_client';

const log = vi.spyOn(console, 'error');
beforeEach(() => void log.mockReset());

const device = newDeviceModel({
  localName: '摇摆健身机',
  icon: 'a.png',
  blueNameTag: 'Hi-KTB_28',
  deviceEnum: 'ktd_28',
});
const place = device.localDeviceState;

test.each<[string, z.ZodMiniType, unknown, isRead: boolean]>([
  ['a user of whom only the id is known', loginResponse, { userId: 12 }, true],
  ['an id that is text', loginResponse, { userId: '12' }, false],
  ['a stored device', deviceModel, JSON.parse(JSON.stringify(device)), true],
  [
    'a stored device of an unknown kind',
    deviceModel,
    { ...device, localDeviceState: { ...place, deviceEnum: 'ktb_28' } },
    false,
  ],
  ["a bound device as the backend's rows say it", deviceModel, { ...device, isBind: '是' }, false],
])('%s', (_, schema, value, isRead) => {
  expect(z.safeParse(schema, value).success).toBe(isRead);
});

test('a user record has every key, whatever was sent, but never the password', () => {
  const record = z.parse(loginResponse, { password: 'secret', token: 'a', age: 30, isDel: 0, somethingNew: 1 });
  expect(record).toEqual({ ...noUser, token: 'a', age: '30', isDel: '0' });
  expect(Object.keys(record)).toHaveLength(30);
});

test.each([
  [
    { bodyWeight: 70, adc: 512.9 },
    { bodyWeight: '70', adc: 512, weighingDate: 0 },
  ],
  [
    { bodyWeight: '72.5', adc: null },
    { bodyWeight: '72.5', adc: 0, weighingDate: 0 },
  ],
  [{}, { bodyWeight: '', adc: 0, weighingDate: 0 }],
])('the weight %j reads as %j', (sent, read) => {
  expect(z.parse(historyWeight, sent)).toEqual(read);
});

/** What the app gets when the backend answers any question with `sent` */
function backendWith(sent: unknown) {
  const answer = async (_: string, schema: z.ZodMiniType) => z.safeParse(schema, sent).data;
  return { get: answer, post: answer } as unknown as RestClient;
}

const videos = (client: RestClient) => new CourseNet(client).queryVideo({});
const moves = (client: RestClient) => new CourseNet(client).queryAnimCourse('', '');
const courses = (client: RestClient) => new CourseNet(client).queryCategoryCourse('', '');
const free = (client: RestClient) => new HomeNet(client).appFindIndex2();
const devices = (client: RestClient) => new DeviceNet(client).homeIndex();
const workouts = (client: RestClient) =>
  new HistoryNet(client).queryPushUps({ deviceType: '', startDate: '', endDate: '' });
const ranking = (client: RestClient) => new HistoryNet(client).rank('', '');
const feedback = (client: RestClient) => new FeedbackNet(client).queryFeedbackHistory();
const weighings = (client: RestClient) => new ProfileNet(client).queryBodyWeight(1);

test.each<[string, (client: RestClient) => Promise<unknown>, sent: unknown, expected: unknown]>([
  [
    'a video needs its link',
    videos,
    [{ videoLink: null }, { videoLink: 'a' }, null],
    [{ videoLink: 'a', materialName: '' }],
  ],
  [
    'and so does a move, which keeps its numbers',
    moves,
    [{ title: 'squat' }, { videoLink: 'a', mets: 4.5, level: '3' }],
    [{ mets: 4.5, level: null, loopTimes: null }],
  ],
  [
    'a course needs its title',
    courses,
    [{ anims: '1' }, { title: 'a', id: null }],
    [{ title: 'a', type: '', rounds: null }],
  ],
  [
    'a free course needs its id, too, and no list another',
    free,
    { goddessList: [{ title: 'a' }, { id: 2, title: 'b' }], strongManList: {}, shareList: 1 },
    { goddessList: [{ id: 2, imageUrl: '' }], strongManList: [], aerobicFatReductionList: [] },
  ],
  [
    'a device shows its gaps',
    devices,
    [{ id: 5, deviceCategory: 'a', isDel: null, isBind: null }, { bluetoothAddress: 'b' }],
    [
      { id: 5, deviceCategory: 'a', isBind: '是' },
      { id: 0, deviceCategory: '', bluetoothAddress: 'b' },
    ],
  ],
  [
    'a workout needs its day, and figures that are numbers',
    workouts,
    [
      { exerciseNumber: 3 },
      { todayDate: '2025-03-01', exerciseNumber: '3' },
      { todayDate: '2025-03-02', userId: null },
    ],
    [{ todayDate: '2025-03-02', exerciseNumber: 0, exerciseTime: 0, burnCalories: 0 }],
  ],
  [
    'nobody leaves a ranking, or those behind would move up',
    ranking,
    { topDatas: [{ exerciseData: null }, { userName: 'a', exerciseData: { exerciseNumber: 7 } }] },
    {
      myRank: -1,
      updateTime: 0,
      topDatas: [{ exerciseData: { exerciseNumber: '' } }, { exerciseData: { exerciseNumber: '7' } }],
    },
  ],
  [
    'feedback needs its text',
    feedback,
    [{ feedbackContent: null }, { id: null, feedbackContent: 'a' }],
    [{ feedbackContent: 'a', feedbackType: null }],
  ],
  ['a weighing needs nothing', weighings, [{ bodyWeight: 70, adc: '12' }], [{ bodyWeight: '70', adc: 0 }]],
  ['nothing is no fault', devices, null, null],
  ['anything else in the place of a list is one', devices, {}, undefined],
])('%s', async (_, ask, sent, expected) => {
  const data = await ask(backendWith(sent));
  if (expected) expect(data).toMatchObject(expected as object);
  else expect(data).toBe(expected);
  if (Array.isArray(data)) expect(data).toHaveLength((expected as unknown[]).length);
});

test('the log says what was left out', () => {
  const lessons = [{ id: 7 }, { id: 8, kcal: 'many' }];
  expect(z.parse(rxCourseItem, { lessons }).lessons.map(({ id }) => id)).toEqual([7]);
  expect(log.mock.calls).toEqual([['[1 left out of a list]', expect.stringContaining('kcal')]]);
});
