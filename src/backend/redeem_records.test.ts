import { expect, onTestFinished, test, vi } from 'vitest';
import * as z from 'zod/mini';
import { parseTime } from '../platform/local_time';
import { explainDataOf } from './course_net';
import { courseBundle, rxDiscoverData } from './redeem_catalogue';
import {
  courseTags,
  displayName,
  displayPrepareText,
  displayTrainGoal,
  kcalOf,
  levelAndBodyParts,
  rxCourseItem,
  rxDurationLabel,
  trainedLabel,
} from './redeem_courses';
import { rxPlan, stateOn, today } from './redeem_plans';
import { displayTitle, rxTrainingReportItem, when } from './redeem_reports';

const course = (sent: object) => z.parse(rxCourseItem, sent);

test.each([
  [{ categoryId: 12 }, { categoryIds: '12' }],
  [{ categoryIds: '', categoryId: null }, { categoryIds: '' }],
  [{ lessons: [{}, 'x', {}] }, { lessonCount: 2 }],
  [{ lessons: [{}], lessonCount: 0 }, { lessonCount: 0 }],
  [{ level: null }, { level: 1 }],
  [{ level: 2.9 }, { level: 2 }],
  [{ favorited: '1' }, { favorited: false }],
  [{ favorited: 1 }, { favorited: true }],
  [{ title: 12 }, { title: '12' }],
  [{ lessons: [{ videoUrl: ' null ', videoMd5: ' AB ' }] }, { lessons: [{ videoUrl: null, videoMd5: 'ab' }] }],
  [{ lessons: [{ videoUrl: 'NULL', videoMd5: 'NULL' }] }, { lessons: [{ videoUrl: 'NULL', videoMd5: null }] }],
])('a course sent as %j reads as %j', (sent, read) => {
  expect(course(sent)).toMatchObject(read);
});

test('lessons come in their own order', () => {
  const lessons = [
    { id: 9, sortNo: 2 },
    { id: 8, sortNo: 1 },
    { id: 3, sortNo: 1 },
  ];
  expect(course({ lessons }).lessons.map(({ id }) => id)).toEqual([3, 8, 9]);
});

test('a number that is text makes a course unreadable', () => {
  expect(z.safeParse(rxCourseItem, { durationMin: '12' }).success).toBe(false);
});

test.each([
  ['训练目标：燃脂 练习前准备：热身', '：燃脂', '：热身'],
  ['练习前准备 热身', '', '热身'],
  ['只有一句话', '只有一句话', ''],
  ['练习前准备甲训练目标乙', '乙', '甲训练目标乙'],
])('%s tells the goal and how to prepare', (explainText, goal, preparation) => {
  const told = course({ explainText });
  expect([displayTrainGoal(told), displayPrepareText(told)]).toEqual([goal, preparation]);
  expect(displayTrainGoal(course({ explainText, trainGoal: ' 塑形 ' }))).toBe('塑形');
});

test.each([
  [null, ''],
  [0, ''],
  [9999, '9999 人已练过'],
  [12_345, '1.2 万人已练过'],
  [20_000, '2 万人已练过'],
  [99_999, '10 万人已练过'],
])('%s people are shown as "%s"', (trainedCount, label) => {
  expect(trainedLabel(course({ trainedCount }))).toBe(label);
});

test.each([
  [3, '核心塑形, ,臀腿线条', '进阶 · 核心塑形 · 臀腿线条'],
  [6, '肩背体态', '肩背体态'],
  [0, '', ''],
])('a course of level %i for "%s"', (level, bodyPart, label) => {
  expect(levelAndBodyParts({ level, bodyPart })).toBe(label);
});

test('an explanation keeps its readable sections', () => {
  const goal = { title: '训练目标', content: '燃脂' };
  expect(explainDataOf(JSON.stringify([goal, { title: '准备' }, 'x']))).toEqual([goal]);
  for (const damaged of [null, '', '[{', '{}']) expect(explainDataOf(damaged)).toEqual([]);
});

test('tags without a label are left out, colours may be missing', () => {
  expect(courseTags(course({ tags: 'hot\t热门\t#D2764A\t#FFEFE4;ai\tAI 跟练;\t;x' }))).toEqual([
    { label: '热门', textColor: '#D2764A', backgroundColor: '#FFEFE4' },
    { label: 'AI 跟练', textColor: '', backgroundColor: '' },
  ]);
});

test.each([
  [100, [{ durationSec: 60 }, { durationSec: 240 }], [20, 80]],
  [100, [{}, { durationSec: 0 }], [50, 50]],
  [100, [{ kcal: 7, durationMin: 1 }, { durationMin: 1 }], [7, 50]],
  [1, [{}, {}, {}], [null, null, null]],
  [null, [{}], [null]],
])('%s kcal are shared among the lessons %j as %j', (kcal, lessons, shares) => {
  const shared = course({ kcal, lessons });
  expect(shared.lessons.map((lesson) => kcalOf(shared, lesson))).toEqual(shares);
});

test.each([
  [0, ''],
  [45, '45秒'],
  [60, '1 分钟'],
  [61, '1分1秒'],
])('%s s are shown as "%s"', (seconds, label) => {
  expect(rxDurationLabel(seconds)).toBe(label);
});

test('a course without a title is called after its categories, then its code', () => {
  expect(displayName(course({ title: ' ', categoryName: '瑜伽', courseCode: 'A1' }))).toBe('瑜伽');
  expect(displayName(course({ courseCode: 'A1' }))).toBe('A1');
});

test('each day of a plan has its state, also across a change to summer time', () => {
  vi.stubEnv('TZ', 'Europe/Berlin'); // Where 30 March 2025 has 23 hours.
  onTestFinished(() => void vi.unstubAllEnvs());
  const dayList = [1, 2, 3, 4, 5, 7].map((dayNo) => ({ dayNo, done: dayNo === 1 ? 2 : 0 }));
  const plan = z.parse(rxPlan, { todayDayNo: 3, days: 7, active: 1, dayList });
  const now = new Date(2025, 2, 30, 23, 30).getTime();
  const states = [-3, -2, -1, 0, 1, 3, 5].map((days) => stateOn(plan, new Date(2025, 2, 30 + days).getTime(), now));
  expect(states).toEqual(['outside', 'done', 'missed', 'today', 'upcoming', 'rest', 'outside']);
  expect(today(plan)).toMatchObject({ dayNo: 3 });
  expect(stateOn({ ...plan, todayDayNo: null }, now, now)).toBe('outside');
});

test.each([
  [{ startedAt: '2025-03-01 08:05:00' }, parseTime('2025-03-01T08:05:00')],
  [{ startedAt: '1740787500000' }, 1_740_787_500_000],
  [{ startedAt: 1_740_787_500 }, 1_740_787_500_000],
  [{ startedAt: 'soon', created: null, endedAt: '2025-03-01' }, parseTime('2025-03-01')],
  [{ startedAt: '', endedAt: 'later' }, undefined],
])('a report with %j was at %s', (sent, moment) => {
  expect(when(z.parse(rxTrainingReportItem, sent))).toBe(moment);
});

test('what editors leave out of the catalogue has a default', () => {
  expect(displayTitle(z.parse(rxTrainingReportItem, { lessonTitle: ' ', courseCode: 'A1' }))).toBe('A1');
  expect(z.parse(rxDiscoverData, { categories: 'none', intro: { tags: ' a,，b ' } })).toMatchObject({
    categories: [],
    intro: { eyebrow: 'AI INTRO', tags: ['a', 'b'] },
  });
  expect(z.parse(courseBundle, { items: [{ id: 101 }, null] })).toMatchObject({
    id: 'null',
    items: [{ id: '101', name: '' }],
  });
});
