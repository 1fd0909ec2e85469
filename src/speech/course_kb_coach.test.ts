import { expect, test } from 'vitest';
import { CourseKnowledgeBase } from '../pose/course/course_knowledge_base';
import { CourseKbCoach } from './course_kb_coach';
import { estimateSpeakMs, tipCountForDuration } from './course_kb_tip_plan';

const tip = (text: string, category = text) => ({ text, category });
const tips = ['一', '二', '三', '四'].map((text) => tip(text));

/** One minute of squats, an empty minute, a rest and two last minutes. */
const lesson = new CourseKnowledgeBase({
  intro: { text: '欢迎' },
  segments: [
    { startMs: 0, endMs: 60_000, entryCue: '深蹲', tips: [...tips, tip('深蹲')] },
    { startMs: 60_000, endMs: 60_000 },
    { startMs: 60_500, endMs: 75_000, restSec: 15 },
    { startMs: 75_000, endMs: 195_000, tips: [tip('五', 'a'), tip('六', 'a'), tip('五', 'b')] },
  ],
});
/** Keeps every draw in its order. */
const inOrder = () => {
  let lot = 0;
  return () => lot++;
};

test.each([
  ['', 0],
  ['四个字哦', 3_000],
  ['字'.repeat(10), 4_600],
  ['字'.repeat(57), 17_760],
  ['字'.repeat(58), 18_000],
])('"%s" takes %i ms', (text, expected) => {
  expect(estimateSpeakMs(text)).toBe(expected);
});

test.each([
  [21_999, 5, false, 0],
  [22_000, 5, false, 1],
  [60_000, 2, false, 2],
  [60_000, 5, true, 2],
  [25_999, 3, true, 0],
])('%i ms with %i tips, at the end: %s, take %i', (durationMs, available, isLast, expected) => {
  expect(tipCountForDuration(durationMs, available, isLast)).toBe(expected);
});

test('tips are spread over their segment, without what was said at its start or said twice', () => {
  const coach = new CourseKbCoach(lesson, inOrder());
  expect(coach.planFor(0).map(({ tip: { text }, playAtMs }) => [text, playAtMs])).toEqual([
    ['一', 16_800],
    ['二', 26_600],
    ['三', 36_400],
    ['四', 46_200],
  ]);
  expect(coach.planFor(60_500)).toEqual([]);
  expect(coach.planFor(75_000).map(({ tip: { text } }) => text)).toEqual(['五', '六']);
  expect(coach.priorityWarmTexts()).toEqual(['深蹲', '一']);
  expect(coach.sessionSpeakTexts()).toEqual(['欢迎', '深蹲', '一', '二', '三', '四', '休息一下吧', '五', '六']);
});

test('a tip that could not end within its segment is left out', () => {
  const segments = [
    { startMs: 0, endMs: 60_000, tips: [...tips.slice(1), tip('字'.repeat(43))] },
    { startMs: 60_000, endMs: 60_000 },
  ];
  const coach = new CourseKbCoach(new CourseKnowledgeBase({ segments }), inOrder());
  expect(coach.planFor(0)).toHaveLength(3);
});

test('each segment is announced once, in time or not at all', () => {
  const coach = new CourseKbCoach(lesson);
  const announcedAt = (positionMs: number) => coach.dueSegmentEntry(positionMs)?.startMs;
  expect([799, 800, 900, 60_000, 60_500, 60_600].map(announcedAt)).toEqual([
    undefined,
    0,
    undefined,
    undefined, // Nothing to say.
    60_500,
    undefined,
  ]);
  coach.skipPastDue(87_001);
  expect(announcedAt(87_000)).toBeUndefined();
});

test('a tip waits for its sound, then for nothing, and is given up when its moment has passed', () => {
  const coach = new CourseKbCoach(lesson, inOrder());
  const dueAt = (positionMs: number) => coach.dueScheduledTip(positionMs)?.tip.text;
  expect(dueAt(20_300)).toBeUndefined(); // The segment hasn't been announced.
  coach.dueSegmentEntry(1000);
  expect([16_799, 20_299, 20_300].map(dueAt)).toEqual([undefined, undefined, '一']);

  coach.attachCachedPaths(new Map([['一', 'one.wav']]));
  expect([dueAt(16_800), coach.wavPath('一')]).toEqual(['一', 'one.wav']);
  coach.dueScheduledTip(16_800)!.done = true;
  expect(dueAt(16_900)).toBeUndefined();

  coach.skipPastDue(34_601); // 8 s after the second.
  expect(dueAt(30_200)).toBeUndefined();
  expect([dueAt(59_599), dueAt(39_900)]).toEqual([undefined, '三']);

  coach.discardUnspokenTips();
  expect(dueAt(39_900)).toBeUndefined();
});
