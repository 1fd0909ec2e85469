import { expect, test } from 'vitest';
import * as z from 'zod/mini';
import { animCourse } from './course_net';
import { deviceModel, newDeviceModel } from './device_model';
import { pullUpData } from './history_net';
import { findIndex2Data, homeIndexData } from './home_net';
import { loginResponse, noUser } from './login_response';
import { historyWeight } from './profile_net';

const workout = { burnCalories: 12, deviceType: '单杠', exerciseNumber: 3, exerciseTime: 60, id: 1, userId: 2 };
const device = newDeviceModel({
  localName: '摇摆健身机',
  icon: 'a.png',
  blueNameTag: 'Hi-KTB_28',
  deviceEnum: 'ktd_28',
});
const place = device.localDeviceState;

test.each<[string, z.ZodMiniType, unknown, isRead: boolean]>([
  ['a user of whom only the id is known', loginResponse, { userId: 12 }, true],
  ['an age that is a number', loginResponse, { age: 30 }, false],
  ['an id that is text', loginResponse, { userId: '12' }, false],
  ['a workout without its deletion mark', pullUpData, { ...workout, todayDate: '2025-03-01' }, true],
  ['a workout without its day', pullUpData, workout, false],
  ['a workout with half a repetition', pullUpData, { ...workout, todayDate: '', exerciseNumber: 1.5 }, false],
  ['a home page without its banners', homeIndexData, {}, false],
  ['a banner that is no object', homeIndexData, { advertList: [3] }, false],
  ['course lists of which one is missing', findIndex2Data, { strongManList: [] }, false],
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
  const record = z.parse(loginResponse, { password: 'secret', token: 'a', somethingNew: 1 });
  expect(record).toEqual({ ...noUser, token: 'a' });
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

test('a move keeps the numbers it came with', () => {
  const move = { id: 1, title: '深蹲', imageUrl: '', videoLink: '', mets: 4.5 };
  expect(z.parse(animCourse, move)).toMatchObject({ ...move, loopTimes: null });
});
