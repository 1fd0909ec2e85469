import { expect, test } from 'vitest';
import type { PoseComparisonResult } from '../pose_types';
import {
  compactSample,
  sampleFromResult,
  trainingAnalysisReport,
  trainingAnalysisSegment,
  type TrainingComparisonSample,
} from './training_analysis';
import { reportToJson } from './training_analysis_json';

const result: PoseComparisonResult = {
  similarityScore: 0.9,
  instantScore: 0.1,
  jointAnglesDifference: { leftKnee: -12.5 },
  suggestions: ['再低一点'],
  bestFrameSimilarity: 0.8,
  positionalSimilarity: 0.7,
  angularSimilarity: 0.6,
  isMirrored: true,
  rhythmSimilarity: 0.5,
  usesRhythmSimilarity: true,
  urgentRealtimeHint: false,
};
const at = new Date(2025, 2, 1, 9, 30, 15, 123).getTime();
const moment = { timestamp: at, videoTimeMs: 4000, userMotion: 0.02, targetMotion: 0.05, userStill: true };
const sample = (changes: Partial<TrainingComparisonSample>) => ({ ...sampleFromResult(result, moment), ...changes });
const segmentOf = (samples: TrainingComparisonSample[]) =>
  trainingAnalysisSegment({
    startedAt: at,
    endedAt: at + 8000,
    startVideoMs: 0,
    endVideoMs: 8000,
    samples,
    jointSums: [],
    suggestions: [],
    advice: ' ',
  });

test('a segment knows its averages', () => {
  const segment = segmentOf([
    sample({}),
    sample({ similarityScore: 0.2, bestFrameSimilarity: 0.4, rhythmSimilarity: 0, usesRhythmSimilarity: false }),
  ]);
  expect(segment.averageScore).toBeCloseTo(0.55, 9);
  expect(segment.averageBestFrame).toBeCloseTo(0.6, 9);
  expect([segment.averageRhythm, segment.averageUserMotion]).toEqual([0.25, 0.02]);
});

test.each([
  ['nothing recorded', [], 0],
  ['a still reference', [[0, 0.011]], 1],
  [
    'the floor of 0.008 decides',
    [
      [0.008, 0.015],
      [0.007, 0.015],
    ],
    0.5,
  ],
  [
    'two fifths decide',
    [
      [0.02, 0.05],
      [0.019, 0.05],
      [0, 0.001],
    ],
    0.5,
  ],
] as [string, [number, number][], number][])('active ratio: %s', (_, motions, expected) => {
  const samples = motions.map(([userMotion, targetMotion]) => sample({ userMotion, targetMotion }));
  expect(segmentOf(samples).activeRatio).toBe(expected);
});

test('a report is written with what it holds, and no more', () => {
  const fields = { startedAt: at, endedAt: at + 1, summary: '', symmetryScore: 0.5, worstFrame: { tMs: 1 } };
  const empty = trainingAnalysisReport({ ...fields, samples: [], segments: [] });
  const averages = {
    averageScore: 0,
    averageBestFrame: 0,
    averagePosition: 0,
    averageAngle: 0,
    averageRhythm: 0,
    averageUserMotion: 0,
    activeRatio: 0,
  };
  const times = { startedAt: '2025-03-01T09:30:15.123', endedAt: '2025-03-01T09:30:15.124' };
  expect(empty.hasComparableData).toBe(false);
  expect(reportToJson(empty)).toStrictEqual({ ...times, ...averages });

  const full = trainingAnalysisReport({ ...fields, samples: [], segments: [segmentOf([sample({})])] });
  expect(full).toMatchObject({ hasComparableData: true, averageScore: 0 });
  const [segment] = reportToJson(full).segments as Record<string, unknown>[];
  expect(segment).not.toHaveProperty('advice');
  expect(segment!.samples).toStrictEqual([
    {
      timestamp: '2025-03-01T09:30:15.123',
      videoTimeMs: 4000,
      similarityScore: 0.9,
      bestFrameSimilarity: 0.8,
      positionalSimilarity: 0.7,
      angularSimilarity: 0.6,
      rhythmSimilarity: 0.5,
      usesRhythmSimilarity: true,
      isMirrored: true,
      userMotion: 0.02,
      targetMotion: 0.05,
      jointAnglesDifference: { leftKnee: -12.5 },
      suggestions: ['再低一点'],
      userStill: true,
    },
  ]);
});

test('a compact sample keeps its figures', () => {
  const compact = compactSample(sample({}));
  expect(compact).toEqual(sample({ jointAnglesDifference: {}, suggestions: [] }));
  expect(compactSample(compact)).toBe(compact);
});
