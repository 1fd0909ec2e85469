import { translate } from '../../l10n/translate';
import type { ActionProfile } from '../compare/action_profile';
import type { PoseActionBundle } from '../course/pose_action_bundle';
import type { BodyPartVisibility, JointDifferences, JointKey } from '../pose_types';

// These lines are data and stay Chinese: people see a short command instead, which is chosen by the words in them. Only
// the call to raise an arm is shown as it is.

export const incompletePoseLine = '未检测到完整姿态，请确保上半身和四肢尽量在画面内';
const matchingPoseLine = '姿态与示范高度一致，继续保持！';

/** What to say of a joint that is far off, and of one that is a little off. */
const jointLines: [joint: RegExp, (side: string, degrees: number) => [strong: string, mild: string]][] = [
  [/Elbow/, (s, d) => [`${s}肘角度偏差 ${d}°，请明显调整手臂弯曲幅度`, `${s}肘角度偏差 ${d}°，手臂可微调`]],
  [/Shoulder/, (s, d) => [`${s}肩角度偏差 ${d}°，请调整${s}臂抬起方向`, `${s}肩角度偏差 ${d}°，${s}臂方向可微调`]],
  [/Hip/, (s, d) => [`${s}髋角度偏差 ${d}°，请调整${s}腿抬起或躯干姿态`, `${s}髋角度偏差 ${d}°，${s}腿与躯干可微调`]],
  [/Knee/, (s, d) => [`${s}膝角度偏差 ${d}°，请明显调整下蹲或屈膝幅度`, `${s}膝角度偏差 ${d}°，腿部可微调`]],
  [/torso/, (_, d) => [`躯干倾斜偏差 ${d}°，请保持身体方向更接近示范`, `躯干倾斜偏差 ${d}°，身体方向可微调`]],
];

/** At most five lines, the most important first. */
export function correctionLines(comparison: {
  score: number;
  bundle: PoseActionBundle;
  profile: ActionProfile;
  armToRaise: 'left' | 'right' | undefined;
  differences: JointDifferences;
  referenceParts: ReadonlySet<BodyPartVisibility>;
}): string[] {
  const { score, bundle, profile, armToRaise, differences, referenceParts } = comparison;
  const lines = score < 0.72 || armToRaise ? failHints(bundle).slice(0, 2) : [];
  if (armToRaise) lines.push(translate(armToRaise === 'left' ? 'coachingRaiseLeftArm' : 'coachingRaiseRightArm'));

  const showsLegs = referenceParts.size === 0 || referenceParts.has('lowerBody');
  for (const [key, difference] of Object.entries(differences)) {
    if (!showsLegs && /Hip|Knee/.test(key)) continue;
    const degrees = Math.abs(difference);
    const { strictTolerance, minorTolerance } = profile.joints[key as JointKey];
    if (degrees <= minorTolerance) continue;

    const [, lineFor] = jointLines.find(([joint]) => joint.test(key))!;
    const [strong, mild] = lineFor(key.startsWith('left') ? '左' : '右', Math.round(degrees));
    lines.push(degrees > strictTolerance ? strong : mild);
  }

  if (lines.length > 0) return lines.slice(0, 5);
  const hasCompared = Object.keys(differences).length > 0;
  return [hasCompared ? matchingPoseLine : incompletePoseLine];
}

/** What the movements that are on now say to a person who misses them. The group that fits all movements has no say. */
function failHints({ groups }: PoseActionBundle): string[] {
  const hints = groups.filter((group) => group.id !== 'mirrorFollow').map((group) => group.failHint.trim());
  return [...new Set(hints)].filter((hint) => hint !== '');
}
