import { clamp, deviation, mean } from '../platform/numbers';
import { percent } from '../platform/rounding';
import type { TrainingAnalysisReport, TrainingComparisonSample } from '../pose/record/training_analysis';

type Samples = readonly TrainingComparisonSample[];

/** The abilities that a session is judged by, in the order in which they are shown. The texts are stored. */
export const axisLabels = {
  stability: '姿态稳定性',
  strength: '力量感',
  flexibility: '柔韧度',
  rhythm: '节奏匹配',
  symmetry: '对称性',
};

type AxisKey = keyof typeof axisLabels;

interface Axis {
  key: AxisKey;
  label: string;
  /** 0..100 */
  score: number;
}

/** The samples of the segments; the report's own are a selection, and only needed if no segment was closed. */
export function sessionSamples({ segments, samples }: TrainingAnalysisReport): Samples {
  const inSegments = segments.flatMap((segment) => segment.samples);
  return inSegments.length > 0 ? inSegments : samples;
}

/** Leaves out what the session can't tell. */
export function axes(report: TrainingAnalysisReport): Axis[] {
  const samples = sessionSamples(report);
  const active = samples.filter((sample) => !sample.userStill);
  // Whoever just stands there counts as active in the first moments, and would read of a stable posture.
  if (active.length < 10 || active.length < 0.3 * samples.length) return [];

  const inRhythm = active.filter((sample) => sample.usesRhythmSimilarity);
  const scores: Record<AxisKey, number | undefined> = {
    stability: stability(report, active),
    strength: lateRetention(active),
    flexibility: mean(active.map((sample) => sample.angularSimilarity)),
    rhythm: inRhythm.length >= 10 ? mean(inRhythm.map((sample) => sample.rhythmSimilarity)) : undefined,
    symmetry: report.symmetryScore,
  };
  return (Object.keys(axisLabels) as AxisKey[]).flatMap((key) => {
    const score = scores[key];
    return score === undefined ? [] : [{ key, label: axisLabels[key], score: percent(score) }];
  });
}

/** Holding the positions, and, in sessions long enough to tell, doing so evenly. */
function stability({ segments }: TrainingAnalysisReport, active: Samples): number {
  const position = mean(active.map((sample) => sample.positionalSimilarity));
  const scores = segments.map((segment) => segment.averageScore).filter((score) => score > 0);
  if (scores.length < 3) return position;

  return (position + clamp(1 - deviation(scores) / 0.2)) / 2;
}

/** How much of the first half's quality and range is left in the second. Short sessions can't tell. */
function lateRetention(active: Samples): number | undefined {
  const [first, last] = [active[0], active.at(-1)];
  if (!first || !last || active.length < 20 || last.timestamp - first.timestamp < 60_000) return undefined;

  const half = Math.floor(active.length / 2);
  const halves = [active.slice(0, half), active.slice(half)];
  const [earlyScore, lateScore] = halves.map((samples) => mean(samples.map((sample) => sample.similarityScore)));
  const [earlyAmplitude, lateAmplitude] = halves.map(amplitude);
  const score = kept(earlyScore!, lateScore!);
  if (earlyAmplitude === undefined || lateAmplitude === undefined) return score;
  return (score + kept(earlyAmplitude, lateAmplitude)) / 2;
}

const kept = (early: number, late: number) => (early <= 0 ? 1 : clamp(late / early));

/** How far the person moved for each step of the reference; nothing if the reference hardly moved. */
function amplitude(samples: Samples): number | undefined {
  const moving = samples.filter((sample) => sample.targetMotion >= 0.012);
  return moving.length < 5 ? undefined : mean(moving.map((sample) => sample.userMotion / sample.targetMotion));
}
