import { beforeEach, expect, test } from 'vitest';
import { translate } from '../l10n/translate';
import type { Clock } from '../platform/clock';
import { LocalCoachingCopy } from '../pose/coach/local_coaching_copy';
import type { PoseData, PoseLandmarkType } from '../pose/pose_data';
import type { PoseComparisonResult } from '../pose/pose_types';
import { jointAverages } from '../pose/record/joint_sums';
import { type RecordedComparison, TrainingAnalysisRecorder } from './training_analysis_recorder';

const start = Date.UTC(2026, 0, 5, 8);
let now = start;
let recorder: TrainingAnalysisRecorder;

beforeEach(() => {
  now = start;
  recorder = new TrainingAnalysisRecorder({ now: () => now } as Clock, new LocalCoachingCopy(() => 0));
});

/** Someone whose landmarks all stand `x` pixels to the right of the left edge, in a picture with a diagonal of 500. */
function pose(x = 30, visibility = 0.9): PoseData {
  const torso: PoseLandmarkType[] = ['leftShoulder', 'rightShoulder', 'leftHip', 'rightHip'];
  const landmarks = torso.map((type) => ({ type, x, y: 100, z: 0, visibility }));
  return { landmarks, score: 1, timestamp: now, imageSize: { width: 300, height: 400 }, isMirrored: false };
}

const result: PoseComparisonResult = {
  similarityScore: 0.6,
  bestFrameSimilarity: 0.6,
  positionalSimilarity: 0.6,
  angularSimilarity: 0.6,
  rhythmSimilarity: 0.6,
  usesRhythmSimilarity: false,
  jointAnglesDifference: {},
  suggestions: [],
  isMirrored: false,
  urgentRealtimeHint: false,
};

/** The comparison `seconds` after the start, when the video stands at the same second. */
function at(seconds: number, scores: Partial<PoseComparisonResult> = {}, more: Partial<RecordedComparison> = {}) {
  now = start + seconds * 1000;
  return recorder.record({
    result: { ...result, ...scores },
    userPose: pose(),
    referencePoses: [{ ...pose(), videoTimeMs: seconds * 1000 }],
    videoTimeMs: seconds * 1000,
    targetMotion: 0.02,
    userMotion: 0.02,
    userStill: false,
    mayAdvise: true,
    ...more,
  });
}

test('a segment closes after eight seconds, with three comparisons at least', () => {
  recorder.start();
  expect([at(5), at(20)]).toEqual([undefined, undefined]);
  expect(at(21)).toMatchObject({ startedAt: start, endedAt: start + 21_000, startVideoMs: 5000, endVideoMs: 21_000 });
  expect([at(22), at(23), at(28.9)]).toEqual([undefined, undefined, undefined]);
  expect(at(29)).toMatchObject({ startedAt: start + 21_000, startVideoMs: 22_000 });

  at(30);
  at(31);
  expect(recorder.finish()!.segments).toHaveLength(2); // Two comparisons tell nothing.
  at(32);
  expect(recorder.finish()!.segments[2]).toMatchObject({ startedAt: start + 29_000, advice: '' });
  expect(at(37)).toMatchObject({ startedAt: start + 29_000 }); // Looked at in between, it goes on.
});

test('samples lose their joint differences and suggestions, but their segment keeps the sum of them', () => {
  recorder.start();
  at(1, { jointAnglesDifference: { leftHip: -10, torso: 2 } });
  at(1.5, { jointAnglesDifference: { leftHip: 30 }, suggestions: ['x', 'y'] });
  const segment = at(9, { jointAnglesDifference: { rightKnee: 5 }, suggestions: ['x'] })!;
  const report = recorder.finish()!;
  for (const sample of [...segment.samples, ...report.samples]) {
    expect(sample).toMatchObject({ jointAnglesDifference: {}, suggestions: [] });
  }
  expect(segment.jointSums.map(({ joint, videoTimeMs, count }) => [joint, videoTimeMs, count])).toEqual([
    ['leftHip', 1000, 2],
    ['torso', 1000, 1],
    ['rightKnee', 9000, 1],
  ]);
  expect(segment.suggestions).toEqual(['x', 'y', 'x']);
  expect(jointAverages(report.segments.flatMap((one) => one.jointSums))[0]).toEqual({
    joint: 'leftHip',
    average: 10,
    absoluteAverage: 20,
  });
});

test('the last ten seconds of the video make no segment, but count for the report', () => {
  recorder.start();
  recorder.updateVideoDurationMs(60_000);
  recorder.updateVideoDurationMs(0);
  expect([49_999, 50_000].map((time) => recorder.isInTailZone(time))).toEqual([false, true]);

  const inTail = { videoTimeMs: 55_000 };
  const seconds = [1, 2, 3, 9, 10, 20];
  expect(seconds.map((second) => at(second, {}, second > 2 ? inTail : {})).filter(Boolean)).toEqual([]);
  expect(recorder.finish()).toMatchObject({ segments: [], samples: { length: 6 } });

  // A jump back begins a new segment.
  expect([at(21), at(22), at(28.9)].filter(Boolean)).toEqual([]);
  expect(at(29)).toMatchObject({ startedAt: start + 21_000 });
});

test('a long session takes no more room than a short one, and is still judged from its first minute', () => {
  recorder.start();
  for (let frame = 0; frame < 2000; frame++) at(frame / 5, { jointAnglesDifference: { torso: 1 } });
  const { samples, segments } = recorder.finish()!;
  expect(samples).toHaveLength(240);
  expect([samples[0]!.videoTimeMs, samples[120]!.videoTimeMs, samples.at(-1)!.videoTimeMs]).toEqual([
    0, 200_000, 398_400,
  ]);

  const places = segments[1]!.samples.map(({ videoTimeMs }) =>
    Math.round((videoTimeMs - segments[1]!.startVideoMs) / 200),
  );
  expect(places).toHaveLength(32);
  expect(places.slice(0, 6)).toEqual([0, 1, 3, 4, 5, 6]); // 40 comparisons, evenly thinned out.
  expect(places.at(-1)).toBe(39);
});

test('the worst moment is kept, once the person has found their place', () => {
  const score = (smoothedScore: number) => ({ smoothedScore });
  recorder.start();
  at(4.9, score(0.1));
  at(5, score(0.5));
  at(7, score(0.2), { referencePoses: [] });
  at(8, score(0.2), { userPose: pose(30, 0.2) });
  at(9, score(0.45));
  at(10, score(0.45));

  const p = { leftShoulder: [0.1, 0.25], rightShoulder: [0.1, 0.25], leftHip: [0.1, 0.25], rightHip: [0.1, 0.25] };
  const figure = { a: 0.75, p };
  expect(recorder.finish()!.worstFrame).toStrictEqual({ tMs: 9000, score: 45, user: figure, demo: figure });

  // They stand there for the rest of it: beside 5 points in all, 45 aren’t the lowest.
  for (let second = 16; second < 30; second++) at(second, { similarityScore: 0 }, { userStill: true });
  expect(recorder.finish()!.worstFrame).toBeUndefined();
});

test.each([
  ['a rest', { userStill: true }],
  ['a breath, in which nobody is told to move yet', { userMotion: 0.004 }],
])('the score of %s, and how it climbs again, is nobody’s worst moment', (_, pause) => {
  recorder.start();
  at(6, { smoothedScore: 0.5 });
  at(13, { smoothedScore: 0 }, pause);
  for (let step = 1; step <= 12; step++) at(13 + 0.28 * step, { smoothedScore: 0.08 * step });
  expect(recorder.finish()!.worstFrame).toMatchObject({ tMs: 6000, score: 50 });
});

test('nor is the way into a stop, or into a title, with which people rest', () => {
  recorder.start();
  at(6, { smoothedScore: 0.5 });
  const coachAt = (seconds: number) => ({ referencePoses: [{ ...pose(), videoTimeMs: seconds * 1000 }] });
  at(12, { smoothedScore: 0.4 }, coachAt(9));
  for (const second of [20, 22, 24]) at(second, { smoothedScore: (25 - second) / 10 - 0.05 });
  at(25, { smoothedScore: 0 }, { userStill: true });
  expect(recorder.finish()!.worstFrame).toMatchObject({ tMs: 6000, score: 50 });
});

test('beside the worst moment stands the joint by which its two figures differ', () => {
  const someoneWhoseArmsPoint = (way: 'up' | 'down') => {
    const heights = { Shoulder: 100, Hip: 200, Elbow: way === 'up' ? 60 : 140 };
    const landmarks = Object.entries(heights).flatMap(([joint, y]) => [
      { type: `left${joint}` as PoseLandmarkType, x: 170, y, z: 0, visibility: 0.9 },
      { type: `right${joint}` as PoseLandmarkType, x: 130, y, z: 0, visibility: 0.9 },
    ]);
    return { ...pose(), landmarks };
  };
  const userPose = someoneWhoseArmsPoint('down');
  const up = { ...someoneWhoseArmsPoint('up'), videoTimeMs: 5000 };
  recorder.start();
  // A quick movement: whoever has such a score can't be that far off. The coach just wasn't looked at in this pose.
  at(5, { smoothedScore: 0.9 }, { userPose, referencePoses: [up] });
  expect(recorder.finish()!.worstFrame).toBeUndefined();

  // Just before, the arms were hardly off: this one picture is wrong.
  const hardly = { leftShoulder: -20, rightShoulder: -20 };
  at(5, { smoothedScore: 0.2, jointAnglesDifference: hardly }, { userPose, referencePoses: [up] });
  expect(recorder.finish()!.worstFrame).toBeUndefined();

  at(5, { smoothedScore: 0.2, jointAnglesDifference: { rightHip: 3 } }, { userPose, referencePoses: [up] });
  const joint = expect.stringMatching(/Shoulder$/);
  expect(recorder.finish()!.worstFrame).toMatchObject({ tMs: 5000, joint, diff: -180 });

  // Whoever follows a little late fits the coach of a moment ago.
  const down = { ...userPose, videoTimeMs: 4000 };
  const good = { similarityScore: 0.8 };
  recorder.start();
  at(10, { ...good, smoothedScore: 0.8 }, { userPose, referencePoses: [down, up], videoTimeMs: 5000 });
  expect(recorder.finish()!.worstFrame).toMatchObject({ tMs: 4000, diff: 0 });

  // They had only just stopped: beside two equal figures nobody reads of 10 points.
  at(10, { ...good, smoothedScore: 0.1 }, { userPose, referencePoses: [down, up], videoTimeMs: 5000 });
  expect(recorder.finish()!.worstFrame).toMatchObject({ score: 80 });
});

test('a rest says nothing about the joints', () => {
  recorder.start();
  for (let second = 0; second < 9; second++) {
    const userStill = second >= 6;
    at(second, { jointAnglesDifference: { leftKnee: userStill ? 60 : 4 } }, { userStill });
  }
  const [segment] = recorder.finish()!.segments;
  expect(jointAverages(segment!.jointSums)).toMatchObject([{ joint: 'leftKnee', absoluteAverage: 4 }]);
});

test('symmetry is measured', () => {
  recorder.start();
  for (let frame = 0; frame < 19; frame++) {
    at(frame / 10, {
      jointAnglesDifference: { leftHip: -30, rightHip: 10, leftKnee: 10, rightKnee: 0, leftElbow: 99 },
    });
  }
  at(2, { jointAnglesDifference: { leftHip: 90, rightHip: 0 } }, { userStill: true });
  expect(recorder.finish()!.symmetryScore).toBeUndefined();
  at(2.1, { jointAnglesDifference: { leftHip: 15, rightHip: 0 } });
  expect(recorder.finish()!.symmetryScore).toBeCloseTo(0.5);
});

test.each([
  ['great', { similarityScore: 0.9 }, 'coachingMatchGreat'],
  ['out of rhythm', { usesRhythmSimilarity: true, rhythmSimilarity: 0.5 }, 'coachingRhythmOff'],
  ['one joint far off', { jointAnglesDifference: { torso: 3, leftKnee: 20 } }, 'coachingTipLeftKneeBend'],
  ['too small', { angularSimilarity: 0.5, jointAnglesDifference: { leftKnee: -10 } }, 'coachingAmplitudeLowExtend'],
  ['too small, nobody knows where', { angularSimilarity: 0.5 }, 'coachingAmplitudeLow'],
  ['in the wrong place', {}, 'coachingAlignCamera'],
  ['close', { positionalSimilarity: 0.8, similarityScore: 0.7 }, 'coachingAlmostThere'],
  ['not there yet', { positionalSimilarity: 0.8 }, 'coachingSlowDown'],
] as const)('advice after a segment: %s', (_, scores, expected) => {
  recorder.start();
  at(1, scores);
  at(2, scores);
  expect(at(9, scores)!.advice).toBe(translate(expected).split('|')[0]);
});

test('nobody is praised for standing there with a coach who has yet to begin', () => {
  recorder.start();
  const advice = [8, 16, 24].map((second) => {
    const more = { targetMotion: second < 10 ? 0.003 : 0.02 };
    for (const before of [3, 2, 1]) at(second - before, { similarityScore: 0.9 }, more);
    return at(second, { similarityScore: 0.9 }, more)!.advice;
  });
  expect(advice).toEqual(['', translate('coachingMatchGreat'), translate('coachingMatchGreat')]);
});

test('a lesson that is all one held position brings advice, too', () => {
  recorder.start();
  const scores = { jointAnglesDifference: { leftKnee: 20 } };
  const advice = Array.from({ length: 60 }, (_, second) => at(second, scores, { targetMotion: 0.003 })?.advice);
  expect(advice).toContain(translate('coachingTipLeftKneeBend').split('|')[0]);
});

test('whoever stands still is asked to move only once', () => {
  recorder.start();
  const advice = Array.from({ length: 60 }, (_, second) => at(second, {}, { userStill: second % 8 !== 0 }));
  expect(advice.flatMap((segment) => segment?.advice ?? []).slice(0, 3)).toEqual([
    translate('coachingLowActivity'),
    translate('coachingSlowDown'),
    translate('coachingSlowDown'),
  ]);
  expect(recorder.finish()!.summary).toBe(translate('coachingInsufficientSamples'));
});

test('whoever stood there for a moment is not told that their rhythm drifts', () => {
  recorder.start();
  const stopped = { rhythmSimilarity: 0, usesRhythmSimilarity: true };
  const advice = Array.from({ length: 17 }, (_, second) => at(second, stopped, { userStill: second === 7 })?.advice);
  expect(advice.filter((text) => text !== undefined)).toEqual(['', translate('coachingRhythmOff')]);
});

test.each([
  [{ similarityScore: 0.85 }, 'coachingReportGreat'],
  [{ rhythmSimilarity: 0.5 }, 'coachingReportRhythm'],
  [{}, 'coachingReportAngle'],
  [{ angularSimilarity: 0.7 }, 'coachingReportSlow'],
] as const)('the session in one line: %j', (scores, expected) => {
  expect(recorder.finish()).toBeUndefined();
  at(1, scores); // Also without a start.
  expect(recorder.finish()).toMatchObject({ startedAt: start + 1000, summary: translate(expected) });
});
