import { beforeEach, expect, test } from 'vitest';
import * as KoDateTimeUtil from './ko_date_time_util';
import { locale } from './translate';

beforeEach(() => void (locale.value = 'zh-CN'));

test.each([
  [0, '00:00:00', '00:00', ''],
  [59, '00:00:59', '00:59', '1 分钟'],
  [61, '00:01:01', '01:01', '2 分钟'],
  [3599, '00:59:59', '59:59', '60 分钟'],
  [3661, '01:01:01', '01:01', '1 小时2 分钟'],
  [7200, '02:00:00', '00:00', '2 小时'],
  [90_000, '25:00:00', '00:00', '25 小时'],
])('%i seconds', (seconds, long, short, words) => {
  expect([KoDateTimeUtil.format(seconds), KoDateTimeUtil.format2(seconds), KoDateTimeUtil.format3(seconds)]).toEqual([
    long,
    short,
    words,
  ]);
});

test.each([
  ['00:30', '凌晨 12点30分'],
  ['12:00', '中午 12点00分'],
  ['15:07', '下午 03点07分'],
  ['18:59', '傍晚 06点59分'],
  ['19:00', '晚上 07点00分'],
])('%s is %s', (time, words) => {
  const moment = new Date(`2024-05-01T${time}`).getTime();
  expect(KoDateTimeUtil.currentTimeStr(moment)).toBe(`2024-05-01 ${words}`);
  locale.value = 'en';
  expect(KoDateTimeUtil.currentTimeStr(moment)).toBe(`2024-05-01 ${time}`);
});

test('English keeps hours and minutes apart', () => {
  locale.value = 'en';
  expect([3661, 7200].map(KoDateTimeUtil.format3)).toEqual(['1 h 2 min', '2 h']);
});

test.each([
  [0, '0s', '0s', '0 s', '00:00'],
  [45, '45s', '45s', '45 s', '00:45'],
  [60, '1 min', '1分', '1 min', '01:00'],
  [150, '2 min 30 s', '2分30秒', '3 min', '02:30'],
  [3600, '1 h 0 min', '1小时0分', '60 min', '60:00'],
  [3725.9, '1 h 2 min', '1小时2分', '62 min', '62:05'],
])('%d seconds in reports', (seconds, english, chinese, rounded, position) => {
  expect(KoDateTimeUtil.formatDuration(seconds)).toBe(chinese);
  locale.value = 'en';
  expect(KoDateTimeUtil.formatDuration(seconds)).toBe(english);
  const { value, unit } = KoDateTimeUtil.durationValue(seconds);
  expect(`${value} ${unit}`).toBe(rounded);
  expect(KoDateTimeUtil.formatVideoMs(seconds * 1000)).toBe(position);
});
