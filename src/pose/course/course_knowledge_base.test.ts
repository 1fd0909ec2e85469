import { expect, test } from 'vitest';
import type { JsonMap } from '../../platform/json_fields';
import { CourseKnowledgeBase, prescriptionToJson } from './course_knowledge_base';

const knowledgeBase = (...segments: unknown[]) => new CourseKnowledgeBase({ segments });
const segment = (json: JsonMap) => knowledgeBase(json).segments[0]!;

test('a document of any shape is read', () => {
  const empty = new CourseKnowledgeBase({ meta: [], intro: 'hello', segments: { a: 1 }, prescription: null });
  expect(empty).toEqual(new CourseKnowledgeBase({}));
  expect(empty.intro).toEqual({ text: '', pauseVideo: true, speak: false });
  expect(empty.hasSegments).toBe(false);

  const odd = new CourseKnowledgeBase({
    courseId: 12,
    title: true,
    segments: [null, 'text', { name: 7, tips: [3, { text: ' ' }], actionGroupIds: ['squat', '', 5] }],
    prescription: { compensations: ['x', { name: '耸肩', sites: null }], dailyPlan: 3 },
  });
  expect([odd.courseId, odd.title, odd.kbId]).toEqual(['12', 'true', '']);
  expect(odd.segments).toEqual([
    {
      startMs: 0,
      endMs: 0,
      name: '7',
      actionGroupIds: ['squat', '5'],
      tips: [],
      entryCue: '',
      restSec: 0,
      pauseVideo: false,
      compare: true,
      purpose: '',
    },
  ]);
  expect(prescriptionToJson(odd.prescription)).toEqual({
    compensations: [{ name: '耸肩', sites: '', correct: '' }],
    shortRisks: '',
    longRisks: '',
    dailyPlan: '3',
    emergencyFixes: '',
  });
});

test.each([{ durationMs: '120000' }, { segments: [{ startMs: '1000' }] }, { segments: [{ endMs: true }] }])(
  'a time that is no number refuses the document: %j',
  (json) => expect(() => new CourseKnowledgeBase(json)).toThrow(TypeError),
);

test('the cue text stands in for a missing entry cue and for missing tips', () => {
  const tip = { category: 'rhythm', text: '慢一点' };
  expect(segment({ startMs: 1000.9, cueText: ' 蹲低 ' })).toMatchObject({
    startMs: 1000,
    entryCue: '蹲低',
    tips: [{ category: 'essentials', text: '蹲低' }],
  });
  expect(segment({ cueText: '蹲低', entryCue: '', tips: [tip] })).toMatchObject({ entryCue: '', tips: [tip] });
});

test('a rest is never scored and always stops the video', () => {
  const rest = { restSec: 15, entryCue: '休息一下吧', pauseVideo: true, compare: false };
  expect(segment({ restSec: '15', compare: true, entryCue: '继续', pauseVideo: false })).toMatchObject(rest);
  const seconds = (restSec: unknown) => segment({ restSec }).restSec;
  expect([-3, 'abc', 0.9, '', null, 2.7, ' 8 '].map(seconds)).toEqual([0, 0, 0, 0, 0, 2, 8]);
});

test.each([
  [true, [undefined, null, true, 2, '', 'yes']],
  [false, [false, 0, 'No', ' FALSE ', '0']],
])('compare %s is written in many ways', (expected, values) => {
  expect(values.map((compare) => segment({ compare }).compare)).toEqual(values.map(() => expected));
});

test('the intro speaks unless told not to', () => {
  const intro = (json: unknown) => new CourseKnowledgeBase({ intro: json }).intro;
  expect(intro({ cueText: ' 欢迎 ' })).toEqual({ text: '欢迎', pauseVideo: false, speak: true });
  expect(intro({ text: '欢迎', speak: 'true', pauseVideo: true })).toEqual({
    text: '欢迎',
    pauseVideo: true,
    speak: false,
  });
});

test('neighbours of one name are one step', () => {
  const kb = knowledgeBase(
    { name: '深蹲', startMs: 1000, endMs: 2000 },
    { name: ' 深蹲', startMs: 2000, endMs: 3000, restSec: 1 },
    { name: '弓步', startMs: 3000, endMs: 5000 },
    { name: '讲解', startMs: 5000, endMs: 5000, compare: false },
  );
  expect(kb.stepBarStyles()).toEqual([2, 0, 1]);
  expect(kb.stepCompareFlags()).toEqual([false, true, false]);
  expect([0, 1000, 2500, 4000, 5000].map((at) => kb.stepProgress(at).stepPosition)).toEqual([0, 0, 0.75, 1.5, 3]);
  expect(kb.reportActionSteps()).toEqual([
    { name: '深蹲', startMs: 1000, endMs: 2000 },
    { name: '弓步', startMs: 3000, endMs: 5000 },
  ]);
});

test('the next action is the next one of another name', () => {
  const kb = knowledgeBase(
    { name: 'A', startMs: 0 },
    { startMs: 10 },
    { name: 'B', startMs: 20 },
    { name: 'B', startMs: 30 },
  );
  expect([-1, 5, 15, 25].map((at) => kb.actionsAt(at))).toEqual([
    { nowAction: '', nextAction: 'A' },
    { nowAction: 'A', nextAction: 'B' },
    { nowAction: '', nextAction: 'B' },
    { nowAction: 'B', nextAction: '' },
  ]);
});
