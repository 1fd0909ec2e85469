import { locale } from '../l10n/translate';
import { localIso } from '../platform/local_time';
import { deviation, mean } from '../platform/numbers';
import { percent, roundHalfAway } from '../platform/rounding';
import { oncePer } from '../pose/compare/once_per';
import { jointAverages } from '../pose/record/joint_sums';
import {
  downsample,
  durationOf,
  type SampleAverages,
  type TrainingAnalysisReport,
  type TrainingAnalysisSegment,
  type TrainingComparisonSample,
} from '../pose/record/training_analysis';
import { reportTtsOutput } from '../speech/matcha_tts_text';
import { type RankedJoint, rankJoints, weaknesses } from './session_weakness';

type Samples = readonly TrainingComparisonSample[];

/** Tells the AI how to read the numbers; sent as it stands. */
const algorithm = {
  followBestFrameWeight: 0.68,
  followAnchorWeight: 0.34,
  followTimingWeight: 0.08,
  timingFullScoreMs: 2000,
  lowActivityRatio: 0.3,
  notes: [
    'score 为展示分（FollowAlong 合成 + 2D 校准 + 3s 滚动），与 UI 一致，范围 0~1',
    'best/pos/angle/rhythm 为辅助诊断维度，非主评分',
    'joints 为有符号角度差（user-demo，度），正=更直/更伸，负=更屈',
    'absAvgDeltaDeg 越大表示该关节偏离示范越明显',
    'userMotion 低表示用户可能未完整跟练',
    'position 比对采用 COCO 17 关键点（头 5 + 四肢 12）',
    'weakestDimension 为维度均分最低的一项；角度/位置会附带 weakestRegion 部位',
    'weakestRegion 由偏差最大关节映射（肩/臂/髋/腿/核心等）',
    '总结口播须遵守 ttsOutput：短句、无数字英文 markdown',
  ],
};

export function sessionMeta(videoTitle: string, videoUrl: string) {
  return { videoTitle, ...(videoUrl && { videoUrl }) };
}

/** The newest stretch of a running training as the AI reads it. */
export function segmentContext(segment: TrainingAnalysisSegment, advice = segment.advice) {
  const { samples, startVideoMs, endVideoMs } = segment;
  const localAdvice = advice.trim() || undefined;
  if (samples.length === 0) return { algorithm, averageScore: 0, scorePercent: 0, localAdvice };

  const videoMs = endVideoMs - startVideoMs;
  const joints = jointAverages(segment.jointSums);
  const worstJointsTop5 = rankJoints(joints, 'worst', 5);
  const averageScore = mean(samples.map((sample) => sample.similarityScore));
  return {
    algorithm,
    windowSec: 8,
    startVideoMs,
    endVideoMs,
    durationMs: videoMs > 0 ? videoMs : Math.max(0, segment.endedAt - segment.startedAt), // The video may have stood.
    sampleCount: samples.length,
    ...scoresOf({ ...segment, averageScore }, worstJointsTop5),
    ...spreadOf(samples),
    ...activityOf(segment),
    worstJointsTop5,
    bestJointsTop3: rankJoints(joints, 'best', 3),
    topSuggestions: topSuggestions(segment.suggestions, 5),
    samples: downsample(samples, 16).map(compactSample),
    localAdvice,
  };
}

/** Reports never change, and much is asked of the same one: its findings, the question to the AI, what goes with that. */
const knownContextOf = oncePer(contextOf);

/** A finished session as the AI reads it. Keys without a value are left out when it is sent. */
export function reportContext(report: TrainingAnalysisReport, localSummary = '') {
  return {
    ...knownContextOf(report),
    localSummary: localSummary.trim() || report.summary.trim() || undefined,
    ttsOutput: reportTtsOutput(locale.value === 'en'),
  };
}

function contextOf(report: TrainingAnalysisReport) {
  const { startedAt, endedAt, samples, segments } = report;
  const joints = jointAverages(segments.flatMap((segment) => segment.jointSums));
  const worstJointsTop5 = rankJoints(joints, 'worst', 5);
  const scoreCurve = segments.map(({ averageScore, startVideoMs, endVideoMs }, index) => {
    return { index, scorePercent: percent(averageScore), startVideoMs, endVideoMs };
  });
  return {
    algorithm,
    startedAt: localIso(startedAt),
    endedAt: localIso(endedAt),
    durationSec: durationOf(report),
    sampleCount: samples.length,
    ...scoresOf(report, worstJointsTop5),
    averageRhythm: round4(report.averageRhythm),
    averageAngle: round4(report.averageAngle),
    averageUserMotion: round4(report.averageUserMotion),
    ...activityOf(report),
    ...spreadOf(samples),
    scoreCurve,
    worstJointsTop5,
    bestJointsTop3: rankJoints(joints, 'best', 3),
    topSuggestions: topSuggestions(
      segments.flatMap((segment) => segment.suggestions),
      5,
    ),
    segmentCount: segments.length,
    segments: segments.map((segment, index) => compactSegment(segment, index)),
    highlightSegments: highlightSegments(segments, scoreCurve),
    samples: downsample(samples, 24).map(compactSample),
  };
}

function compactSegment(segment: TrainingAnalysisSegment, index: number) {
  const { startVideoMs, endVideoMs, samples, averageScore, activeRatio } = segment;
  const { score: _, ...dimensions } = dimensionsOf(segment);
  const worstJointsTop3 = rankJoints(jointAverages(segment.jointSums), 'worst', 3);
  return {
    index,
    startVideoMs,
    endVideoMs,
    durationMs: Math.max(0, endVideoMs - startVideoMs),
    sampleCount: samples.length,
    averageScore: round4(averageScore),
    scorePercent: percent(averageScore),
    dimensions: mapValues(dimensions, round4),
    ...weaknesses(segment, worstJointsTop3),
    activeRatio: round4(activeRatio),
    activePercent: percent(activeRatio),
    scoreTrend: trendOf(samples),
    worstJointsTop3,
    topSuggestions: topSuggestions(segment.suggestions, 3),
    advice: segment.advice.trim() || undefined,
  };
}

function compactSample(sample: TrainingComparisonSample) {
  const joints = Object.entries(sample.jointAnglesDifference)
    .sort(([, a], [, b]) => Math.abs(b) - Math.abs(a))
    .slice(0, 4)
    .map(([joint, difference]) => [joint, roundHalfAway(difference, 1)]);
  return {
    t: sample.videoTimeMs,
    score: round4(sample.similarityScore),
    scorePercent: percent(sample.similarityScore),
    best: round4(sample.bestFrameSimilarity),
    pos: round4(sample.positionalSimilarity),
    angle: round4(sample.angularSimilarity),
    rhythm: round4(sample.rhythmSimilarity),
    userMotion: round4(sample.userMotion),
    mirrored: sample.isMirrored,
    joints: joints.length > 0 ? Object.fromEntries(joints) : undefined,
    suggestions: sample.suggestions.length > 0 ? sample.suggestions.slice(0, 2) : undefined,
  };
}

function highlightSegments<Point extends { scorePercent: number }>(
  segments: readonly TrainingAnalysisSegment[],
  scoreCurve: readonly Point[],
) {
  if (segments.length === 0) return {};
  const scores = segments.map((segment) => segment.averageScore);
  const worst = scores.indexOf(Math.min(...scores));
  const advice = segments[worst]!.advice.trim() || undefined;
  return { best: scoreCurve[scores.indexOf(Math.max(...scores))], worst: { ...scoreCurve[worst], advice } };
}

function scoresOf(averages: SampleAverages, worstJoints: readonly RankedJoint[]) {
  const { userMotion, ...scores } = dimensionsOf(averages);
  return {
    averageScore: round4(averages.averageScore),
    scorePercent: percent(averages.averageScore),
    dimensions: mapValues({ ...scores, userMotion }, round4),
    dimensionPercents: mapValues(scores, percent),
    ...weaknesses(averages, worstJoints),
  };
}

function activityOf({ activeRatio }: SampleAverages) {
  return {
    activeRatio: round4(activeRatio),
    activePercent: percent(activeRatio),
    lowActivity: activeRatio < algorithm.lowActivityRatio,
  };
}

function spreadOf(samples: Samples) {
  return {
    scoreTrend: trendOf(samples),
    scoreRange: scoreRange(samples),
    scoreStdDev: round4(scoreDeviation(samples)),
  };
}

function dimensionsOf(averages: SampleAverages) {
  return {
    score: averages.averageScore,
    bestFrame: averages.averageBestFrame,
    position: averages.averagePosition,
    angle: averages.averageAngle,
    rhythm: averages.averageRhythm,
    userMotion: averages.averageUserMotion,
  };
}

function trendOf(samples: Samples): 'up' | 'down' | 'flat' {
  if (samples.length <= 3) return 'flat';
  const half = Math.floor(samples.length / 2);
  const scores = samples.map((sample) => sample.similarityScore);
  const change = mean(scores.slice(half)) - mean(scores.slice(0, half));
  return change >= 0.05 ? 'up' : change <= -0.05 ? 'down' : 'flat';
}

function scoreRange(samples: Samples) {
  const scores = samples.length > 0 ? samples.map((sample) => sample.similarityScore) : [0];
  const min = Math.min(...scores);
  const max = Math.max(...scores);
  return { min: round4(min), max: round4(max), minPercent: percent(min), maxPercent: percent(max) };
}

function scoreDeviation(samples: Samples): number {
  if (samples.length < 2) return 0;
  return deviation(samples.map((sample) => sample.similarityScore));
}

/** What was suggested most often. */
function topSuggestions(suggestions: readonly string[], limit: number): string[] {
  const counts = new Map<string, number>();
  for (const suggestion of suggestions.map((text) => text.trim()).filter(Boolean)) {
    counts.set(suggestion, (counts.get(suggestion) ?? 0) + 1);
  }
  return [...counts]
    .sort(([, a], [, b]) => b - a)
    .slice(0, limit)
    .map(([suggestion]) => suggestion);
}

const round4 = (value: number) => roundHalfAway(value, 4);

function mapValues<Key extends string>(map: Record<Key, number>, change: (value: number) => number) {
  return Object.fromEntries(Object.entries<number>(map).map(([key, value]) => [key, change(value)]));
}
