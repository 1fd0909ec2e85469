import { expect, test } from 'vitest';
import * as z from 'zod/mini';
import { rxCourseItem } from '../../backend/redeem_courses';
import { courseFacts } from './course_facts';
import { tagColors } from './redeem_course_card';

test.each([
  [
    { rating: 4.5, durationSec: 90, kcal: 20, level: 3, bodyPart: '腿, ,背' },
    ['★ 4.5', '1分30秒', '20 千卡', '进阶 · 腿 · 背'],
  ],
  [{ rating: 0, durationSec: 0, durationMin: 5, kcal: 0, level: 6 }, ['', '', '', '']],
  [{ durationMin: 5, level: 0, bodyPart: '腿' }, ['', '5 分钟', '', '腿']],
])('%j tells %j', async (sent, facts) => {
  expect(Object.values(courseFacts(z.parse(rxCourseItem, sent)))).toEqual(facts);
});

test('a tag has the colours it is sent with, if they are colours', () => {
  const usual = { color: '#6b3fd6', background: '#efe8ff' };
  expect(tagColors({ textColor: '#abcdef', backgroundColor: '#ABC' })).toEqual({ ...usual, color: '#abcdef' });
  expect(tagColors({ textColor: 'abcdef', backgroundColor: '' })).toEqual(usual);
});
