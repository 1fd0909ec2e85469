import { afterEach, expect, test } from 'vitest';
import { en } from '../../l10n/en';
import { type MessageKey, locale } from '../../l10n/translate';
import { zhCN } from '../../l10n/zh_cn';
import { chineseWording } from '../coach/chinese_wording';
import { LocalCoachingCopy } from '../coach/local_coaching_copy';
import { PoseActionGroupCatalog } from '../course/pose_action_group_catalog';
import type { PoseComparisonResult } from '../pose_types';
import { PoseComparisonStabilizer } from './pose_comparison_stabilizer';

afterEach(() => void (locale.value = 'zh-CN'));

const good: PoseComparisonResult = {
  similarityScore: 0.9,
  jointAnglesDifference: {},
  suggestions: [],
  bestFrameSimilarity: 0.9,
  positionalSimilarity: 0.9,
  angularSimilarity: 0.9,
  isMirrored: false,
  rhythmSimilarity: 0.9,
  usesRhythmSimilarity: true,
  urgentRealtimeHint: false,
};
const newStabilizer = () => new PoseComparisonStabilizer(new LocalCoachingCopy(() => 0));

/** The command that a result leads to, and whether it is urgent. */
function commandFor(change: Partial<PoseComparisonResult>) {
  const { suggestions, urgentRealtimeHint } = newStabilizer().stabilize({ ...good, ...change }, 0);
  return [...suggestions, urgentRealtimeHint];
}

test.each([
  ['姿态不全：请站到画面内', '站进镜头，露出主要关节', true],
  ['动作慢了，左肘也要注意', '动作慢了，提前进入下一拍', false],
  ['把右手臂举起来，跟着视频做完整动作', '把右手臂举起来，跟着视频做完整动作', false],
  ['右膝角度偏差 31°，请明显调整下蹲或屈膝幅度', '右膝跟上，控制屈伸幅度', false],
  [zhCN.coachingNoValidMotion, '别只站着，跟着视频把手脚动起来', true],
  [zhCN.coachingRealtimeRhythmSlow, '动作慢了，提前进入下一拍', false],
  [zhCN.coachingRealtimeRhythmFast, '动作快了，稍微慢下来', false],
  [zhCN.coachingRealtimeRhythmDrift, '跟紧节奏，别抢也别拖', false],
])('"%s" becomes "%s"', (suggestion, command, isUrgent) => {
  expect(commandFor({ suggestions: [suggestion] })).toEqual([command, isUrgent]);
});

test.each<[Partial<PoseComparisonResult>, string, boolean?]>([
  [{ rhythmSimilarity: 0.51 }, '跟紧节奏，别掉拍'],
  [{ rhythmSimilarity: 0.51, usesRhythmSimilarity: false }, '很好，保持这个节奏'],
  [{ angularSimilarity: 0.57, jointAnglesDifference: { leftKnee: -16, rightElbow: 40 } }, '右臂再弯一点'],
  [{ angularSimilarity: 0.57, jointAnglesDifference: { leftKnee: 14 } }, '放慢一点，动作做到位'],
  [{ positionalSimilarity: 0.69 }, '身体对准视频，保持稳定', true],
  [{ similarityScore: 0.81 }, '跟住视频，稳稳完成动作'],
])('without a telling suggestion, %o decides on "%s"', (change, command, isUrgent = false) => {
  expect(commandFor(change)).toEqual([command, isUrgent]);
});

const chineseCharacter = /\p{Script=Han}/u;

test('English lines lead to the same commands as the Chinese ones, in English', () => {
  const variantsOf = (text: string) => text.replace(/\{deg\}|@[a-z]+/g, '17.5').split('|');
  const keys = (Object.keys(zhCN) as MessageKey[]).filter((key) => key.startsWith('coaching'));
  const pairs = keys.flatMap((key) => {
    const english = variantsOf(en[key]);
    return variantsOf(zhCN[key]).map((line, index) => [line, english[index]!] as const);
  });
  expect(pairs.length).toBeGreaterThan(100);

  for (const [chineseLine, englishLine] of pairs) {
    locale.value = 'zh-CN';
    const [command, isUrgent] = commandFor({ suggestions: [chineseLine] });
    locale.value = 'en';
    const [shown, isShownUrgent] = commandFor({ suggestions: [englishLine] }) as [string, boolean];
    expect(shown).not.toMatch(chineseCharacter);
    expect([englishLine, chineseWording(shown), isShownUrgent]).toEqual([englishLine, command, isUrgent]);
  }
});

test('what a movement says to those who miss it reaches people in their language', () => {
  locale.value = 'en';
  const lines = [...PoseActionGroupCatalog.values()].map(({ failHint }) => commandFor({ suggestions: [failHint] })[0]);
  expect(lines.filter((line) => chineseCharacter.test(line as string))).toEqual([]);
});

test('scores and angles move in small steps, and joints out of sight are forgotten', () => {
  const stabilizer = newStabilizer();
  const first = {
    ...good,
    similarityScore: 0.2,
    angularSimilarity: 0.9,
    jointAnglesDifference: { torso: 10, leftHip: 1 },
  };
  expect(stabilizer.stabilize(first, 0)).toEqual({ ...first, suggestions: ['跟住视频，稳稳完成动作'] });

  const next = {
    ...first,
    similarityScore: 1,
    angularSimilarity: 0.8,
    jointAnglesDifference: { leftKnee: 30, torso: 40 },
  };
  const { similarityScore, angularSimilarity, jointAnglesDifference } = stabilizer.stabilize(next, 280);
  expect(similarityScore).toBeCloseTo(0.28, 6);
  expect(angularSimilarity).toBeCloseTo(0.87, 6);
  expect(Object.entries(jointAnglesDifference)).toEqual([
    ['torso', 16],
    ['leftKnee', 30],
  ]);

  // A moment in which no joint could be compared changes nothing for the next.
  expect(stabilizer.stabilize({ ...next, jointAnglesDifference: {} }, 560).jointAnglesDifference).toEqual({});
  expect(stabilizer.stabilize(next, 840).jointAnglesDifference).toEqual({ leftKnee: 30, torso: 22 });
});

test('a command changes when another was asked for three times in a row, and not within 1.5 s', () => {
  const stabilizer = newStabilizer();
  const lines = { A: '左肘', B: '右肘', C: '躯干' };
  const shown = (asked: string, stepMs: number, from: number) =>
    [...asked].map((name, index) => {
      const suggestions = [lines[name as keyof typeof lines]];
      return stabilizer.stabilize({ ...good, suggestions }, from + index * stepMs).suggestions[0]!.slice(0, 2);
    });
  expect(shown('AABABBB', 500, 0)).toEqual(['左肘', '左肘', '左肘', '左肘', '左肘', '左肘', '右肘']);
  expect(shown('CCCCCC', 280, 3280)).toEqual(['右肘', '右肘', '右肘', '右肘', '右肘', '躯干']);
});

test('a joint whose line has several wordings can still take over', () => {
  const stabilizer = newStabilizer();
  const isOff = { ...good, angularSimilarity: 0.3, jointAnglesDifference: { leftHip: 20 } };
  const lines = [good, isOff, isOff, isOff, isOff].map((result, index) => stabilizer.stabilize(result, index * 1500));
  expect(lines.map(({ suggestions }) => suggestions[0])).toEqual([
    '很好，保持这个节奏',
    '很好，保持这个节奏',
    '很好，保持这个节奏',
    '左髋位置偏了，稳住核心。',
    '左髋位置偏了，稳住核心。',
  ]);
});
