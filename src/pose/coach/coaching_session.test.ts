import { expect, test } from 'vitest';
import { PoseComparisonStabilizer } from '../compare/pose_comparison_stabilizer';
import { nothingCompared, type PoseComparisonResult } from '../pose_types';
import { CorrectionSwapCue, FollowAlongComboCue, TrainingDotCue } from './follow_along_cues';
import { LocalCoachingCopy } from './local_coaching_copy';

function comparison(score: number, leftHip: number, suggestion: string): PoseComparisonResult {
  return {
    ...nothingCompared,
    similarityScore: score,
    bestFrameSimilarity: score,
    positionalSimilarity: score,
    angularSimilarity: score,
    jointAnglesDifference: { leftElbow: 3, rightElbow: -2, leftHip, rightHip: 1 },
    suggestions: [suggestion],
  };
}

/** Follows well, lets the left hip go, catches up, and walks out of the picture. */
function comparisonAt(now: number) {
  if (now >= 4000 && now < 12_000) return comparison(0.4, 35, '左髋角度偏差 35°，请调整左腿抬起或躯干姿态');
  if (now < 18_000) return comparison(0.9, 2, '姿态与示范高度一致，继续保持！');
  return { ...comparison(0, 0, '未检测到完整姿态，请确保上半身和四肢尽量在画面内'), jointAnglesDifference: {} };
}

test('a scripted session shows the same commands, combos and corrections every time', () => {
  const stabilizer = new PoseComparisonStabilizer(new LocalCoachingCopy(() => 0));
  const [dots, combo, correction] = [new TrainingDotCue(), new FollowAlongComboCue(), new CorrectionSwapCue()];

  const log = { command: [''], streak: [''], correction: [''], dots: [''] };
  const note = (kind: keyof typeof log, now: number, shown: string | number | boolean) => {
    if (!log[kind].at(-1)!.endsWith(` ${shown}`)) log[kind].push(`${now} ${shown}`);
  };
  for (let now = 0; now <= 20_000; now += 250) {
    const result = stabilizer.stabilize(comparisonAt(now), now);
    const { similarityScore, jointAnglesDifference, suggestions, urgentRealtimeHint } = result;
    const worst = CorrectionSwapCue.worstJoint(jointAnglesDifference);
    dots.tick(now, TrainingDotCue.hasEnoughJoints(jointAnglesDifference));
    combo.tick(now, similarityScore);
    correction.tick(worst !== undefined && similarityScore < 0.7, now);

    note('command', now, suggestions[0]! + (urgentRealtimeHint ? '!' : ''));
    note('streak', now, combo.streak);
    note('correction', now, correction.active && worst!.joint);
    note('dots', now, dots.visible);
  }

  expect(log.command.slice(1)).toEqual([
    '0 很好，保持这个节奏',
    '4500 左髋稳住，别晃身体',
    '12500 很好，保持这个节奏',
    '18500 站进镜头，露出主要关节!',
  ]);
  expect(log.streak.slice(1)).toEqual([
    ...['0 1', '1250 2', '2500 3', '3750 4', '4250 0'],
    ...['13250 1', '14500 2', '15750 3', '17000 4', '18250 0'],
  ]);
  expect(log.correction.slice(1)).toEqual(['0 false', '5500 leftHip', '10500 false']);
  expect(log.dots.filter((line) => line.endsWith('true'))).toHaveLength(11); // One in 1750 ms, until nobody is there.
});
