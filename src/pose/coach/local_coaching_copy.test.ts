import { afterEach, beforeEach, expect, test } from 'vitest';
import { locale } from '../../l10n/translate';
import type { BodyPartVisibility } from '../pose_types';
import { LocalCoachingCopy } from './local_coaching_copy';

let copy: LocalCoachingCopy;
beforeEach(() => void (copy = new LocalCoachingCopy(() => 0)));
afterEach(() => void (locale.value = 'zh-CN'));

const all = new Set<BodyPartVisibility>();
const perfect = '这一帧和示范非常接近，保持住';

test.each<[string, Record<string, number>, Set<BodyPartVisibility>, string[]]>([
  ['where nothing was compared, nothing is praised', {}, all, []],
  ['small differences are fine', { leftKnee: 14.9, torso: -8 }, all, [perfect]],
  [
    'the worst comes first, and many degrees are named',
    { torso: 20, leftKnee: 40, leftHip: -30 },
    all,
    ['左腿再弯一点', '左髋差30度，抬腿转体前先稳住。', '身体歪了，收腹立直。'],
  ],
  [
    'legs out of the picture are left alone',
    { leftKnee: 40, rightHip: 33, torso: 26 },
    new Set(['upperBody']),
    ['躯干偏了26度，收紧腰腹撑直。'],
  ],
  [
    'three at most',
    { rightKnee: -47, leftKnee: 48, rightElbow: -49, leftElbow: 50 },
    all,
    ['左臂再弯一点', '右臂再伸直些', '左腿再弯一点'],
  ],
])('joint hints: %s', (_, differences, visibleParts, expected) => {
  expect(copy.jointAngleHints(differences, visibleParts)).toEqual(expected);
});

test('a joint that stays off gets its degrees named, until it was right once', () => {
  const hint = (leftHip: number) => copy.jointAngleHints({ leftHip }, all)[0];
  expect([hint(18), hint(18), hint(2), hint(18)]).toEqual([
    '左髋位置偏了，稳住核心。',
    '左髋差18度，抬腿转体前先稳住。',
    perfect,
    expect.not.stringContaining('18'),
  ]);
});

test('no wording comes twice in a row, and all come up', () => {
  locale.value = 'en';
  let seed = 1;
  copy = new LocalCoachingCopy(() => (seed = (seed * 16807) % 2147483647) / 2147483647);
  const lines = Array.from({ length: 60 }, () => copy.noValidMotionSpoken());
  expect(lines.filter((line, index) => line === lines[index + 1])).toEqual([]);
  for (const start of [0, 3, 27, 57]) expect(new Set(lines.slice(start, start + 3)).size).toBe(3);
});

const moment = { drifting: false, suggestions: ['A', 'B'], offsetMs: 0, similarity: 0.9, timing: 0.9 };
test.each([
  [{ offsetMs: -2340 }, ['比示范慢约 2.3 秒，下一个动作提前半拍启动，别等视频做完再动']],
  [{ offsetMs: 1800, similarity: 0.7 }, ['比示范快约 1.8 秒，稍放慢，等视频到位再切换下一个动作', 'A']],
  [{ drifting: true, offsetMs: 1800 }, ['节奏一直在飘，建议重新对齐视频当前动作，从这一拍开始跟紧']],
  [{ timing: 0.81 }, ['节奏略偏，盯住视频里正在做的动作，不抢先也不拖拍']],
  [{}, ['节奏和姿态都对上了，保持这个感觉继续']],
  [{ similarity: 0.7 }, ['A']],
  [{ similarity: 0.7, suggestions: [] }, ['继续跟随视频节奏，把整组动作连贯做完']],
])('rhythm hints for %o', (change, expected) => {
  expect(copy.rhythmHints({ ...moment, ...change })).toEqual(expected);
});

test('motion hints add what the movement was like to the first suggestion', () => {
  const suggestions = ['A', 'B'];
  expect(copy.motionHints([], undefined, 0.5)).toEqual(['跟着视频稳稳做，幅度做满、节奏跟准']);
  expect(copy.motionHints(suggestions, 0.6, 0.9)).toEqual(['A']);
  expect(copy.motionHints(suggestions, 0.78, 0.9)).toEqual(['动作过程匹配良好，继续保持']);
  expect(copy.motionHints(suggestions, 0.44, 0.81)).toEqual(['A', '动作轨迹偏差较大，请按视频把整段动作完整走完']);
  expect(copy.motionWindowHints(suggestions, 0.81, 0.64)).toEqual([
    '动作轨迹接近示范，速度和幅度再微调一下会更像',
    'A',
  ]);
  expect(copy.motionWindowHints(suggestions, 0.82, 0.65)).toEqual(['动作序列衔接不错，继续保持节奏']);
});

test('a segment is told the direction in which elbows and knees were off', () => {
  const samples: Record<string, number>[] = [{ leftElbow: 20, torso: -90 }, { rightKnee: -2 }];
  expect(copy.segmentAmplitudeFocus(samples)).toBe('该弯的地方再弯到位一点');
  expect(copy.segmentAmplitudeFocus([{ leftElbow: 7.9 }])).toBeUndefined();
  expect(copy.segmentAmplitudeFocus([{ torso: 40 }])).toBeUndefined();
  expect(copy.segmentJointFocus('leftKnee', -15)).toBe('左腿再伸直些');
  expect(copy.segmentJointFocus('leftKnee', -14.9)).toBeUndefined();
});
