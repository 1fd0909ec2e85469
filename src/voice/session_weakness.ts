import { roundHalfAway } from '../platform/rounding';
import type { JointAverage } from '../pose/record/joint_sums';
import type { SampleAverages } from '../pose/record/training_analysis';

/** What a comparison looks at. */
export type Dimension = 'rhythm' | 'angle' | 'position' | 'bestFrame';

/** One joint of a ranking, as the AI reads it. */
export interface RankedJoint {
  /** leftKnee */
  joint: string;
  /** The person's angle minus the reference's. */
  avgDeltaDeg: number;
  absAvgDeltaDeg: number;
  /** Straighter or more bent than the reference. */
  direction: '更伸' | '更屈';
}

const dimensionLabels: Record<Dimension, string> = {
  rhythm: '节奏',
  angle: '角度',
  position: '位置',
  bestFrame: '最佳帧',
};

export const regionLabels = { shoulder: '肩部', arm: '手臂', core: '躯干', spine: '脊柱', hip: '髋部', leg: '腿部' };

export type Region = keyof typeof regionLabels;

/** The worst joint first, or the best one. */
export function rankJoints(averages: readonly JointAverage[], first: 'worst' | 'best', limit: number): RankedJoint[] {
  const sign = first === 'worst' ? -1 : 1;
  return averages
    .toSorted((a, b) => sign * (a.absoluteAverage - b.absoluteAverage))
    .slice(0, limit)
    .map(({ joint, average, absoluteAverage }) => ({
      joint,
      avgDeltaDeg: roundHalfAway(average, 1),
      absAvgDeltaDeg: roundHalfAway(absoluteAverage, 1),
      direction: average >= 0 ? '更伸' : '更屈',
    }));
}

/** What went worst, and where on the body if that can be said. */
export function weaknesses(averages: SampleAverages, worstJoints: readonly RankedJoint[]) {
  const key = weakestDimension(averages, ['rhythm', 'angle', 'position', 'bestFrame']);
  const region = key === 'angle' || key === 'position' ? mostAffectedRegion(worstJoints) : undefined;
  const label = dimensionLabels[key];
  return {
    weakestDimension: region ? `${label}（偏${regionLabels[region]}）` : label,
    weakestDimensionKey: key,
    weakestRegion: region,
    weakestRegionLabel: region && regionLabels[region],
  };
}

/** The first of equals in the order given. */
export function weakestDimension(averages: SampleAverages, order: readonly Dimension[]): Dimension {
  const average = dimensionAverages(averages);
  return order.reduce((weakest, next) => (average[next] < average[weakest] ? next : weakest));
}

/** 0..1 */
export const dimensionAverages = (averages: SampleAverages): Record<Dimension, number> => ({
  rhythm: averages.averageRhythm,
  angle: averages.averageAngle,
  position: averages.averagePosition,
  bestFrame: averages.averageBestFrame,
});

function mostAffectedRegion(joints: readonly RankedJoint[]): Region | undefined {
  const counts = new Map<Region, number>();
  for (const region of joints.flatMap(({ joint }) => regionsOfJoint(joint))) {
    counts.set(region, (counts.get(region) ?? 0) + 1);
  }
  return [...counts].sort(([, a], [, b]) => b - a)[0]?.[0];
}

export function regionsOfJoint(joint: string): Region[] {
  if (/shoulder|elbow|wrist/i.test(joint)) return ['shoulder', 'arm'];
  return /hip|knee|ankle/i.test(joint) ? ['hip', 'leg'] : ['core', 'spine'];
}

const bodyParts = { shoulder: '肩', elbow: '肘', wrist: '腕', hip: '髋', knee: '膝', ankle: '踝' };

/** leftKnee → 左膝 */
export function jointLabel(joint: string): string {
  const [, side, part] = /(?:(left|right)[_ ]?)?(shoulder|elbow|wrist|hip|knee|ankle)/.exec(joint.toLowerCase()) ?? [];
  if (!part) return joint;
  const name = bodyParts[part as keyof typeof bodyParts];
  return side ? (side === 'left' ? '左' : '右') + name : `${name}部`;
}
