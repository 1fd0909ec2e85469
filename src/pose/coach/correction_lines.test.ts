import { expect, test } from 'vitest';
import { actionProfiles } from '../compare/action_profile';
import { PoseActionBundle } from '../course/pose_action_bundle';
import type { BodyPartVisibility } from '../pose_types';
import { correctionLines } from './correction_lines';

const comparison = {
  score: 0.9,
  bundle: PoseActionBundle.empty,
  profile: actionProfiles.general,
  armToRaise: undefined,
  differences: {},
  referenceParts: new Set<BodyPartVisibility>(),
};

test.each<[string, Partial<Parameters<typeof correctionLines>[0]>, string[]]>([
  ['within both tolerances', { differences: { leftElbow: 15 } }, ['姿态与示范高度一致，继续保持！']],
  ['a little off', { differences: { leftElbow: -24 } }, ['左肘角度偏差 24°，手臂可微调']],
  ['far off', { differences: { rightShoulder: 24.6 } }, ['右肩角度偏差 25°，请调整右臂抬起方向']],
  [
    'a leaning torso, which a fold forgives',
    { differences: { torso: 30 }, profile: actionProfiles.forwardFold },
    ['躯干倾斜偏差 30°，身体方向可微调'],
  ],
  [
    'legs that the reference does not show',
    { differences: { leftKnee: 90, rightHip: 90, torso: 20 }, referenceParts: new Set(['upperBody']) },
    ['躯干倾斜偏差 20°，身体方向可微调'],
  ],
  [
    'a movement missed: two hints of the course, then the arm, five lines at most',
    {
      score: 0.5,
      bundle: PoseActionBundle.fromIds(['mirrorFollow', 'squat', 'squat', 'lunge', 'kneeDrive']),
      armToRaise: 'right',
      differences: { leftKnee: 50, rightKnee: 50, torso: 50 },
    },
    [
      '蹲下去，膝盖弯曲到位',
      '前后分腿，前膝弯曲成弓步',
      '把右手臂举起来，跟着视频做完整动作',
      '左膝角度偏差 50°，请明显调整下蹲或屈膝幅度',
      '右膝角度偏差 50°，请明显调整下蹲或屈膝幅度',
    ],
  ],
])('%s', (_, change, lines) => {
  expect(correctionLines({ ...comparison, ...change })).toEqual(lines);
});
