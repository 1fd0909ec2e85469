import { expect, test } from 'vitest';
import { sumJoints } from '../pose/record/joint_sums';
import {
  compactSample,
  type TrainingAnalysisReport,
  trainingAnalysisReport,
  trainingAnalysisSegment,
  type TrainingComparisonSample,
} from '../pose/record/training_analysis';
import { goodSample } from '../pose/record/training_sample.fixture';
import * as TrainingSettlement from './training_settlement';

type Sample = Partial<TrainingComparisonSample>;

/** One sample a second. Those of a segment have lost their joint differences, as in real sessions. */
function session(
  segments: Sample[][],
  more: Partial<Pick<TrainingAnalysisReport, 'samples' | 'symmetryScore' | 'worstFrame'>> = {},
) {
  let second = 0;
  const sample = (changes: Sample): TrainingComparisonSample => ({
    ...goodSample,
    timestamp: second * 1000,
    videoTimeMs: second++ * 1000,
    bestFrameSimilarity: 0.9,
    positionalSimilarity: 0.7,
    angularSimilarity: 0.6,
    rhythmSimilarity: 0.5,
    ...changes,
  });
  const times = { startedAt: 0, endedAt: 1, startVideoMs: 0, endVideoMs: 1 };
  return trainingAnalysisReport({
    ...times,
    samples: [],
    summary: '',
    segments: segments.map((changes) => {
      const samples = changes.map(sample);
      const jointSums = sumJoints(samples);
      return trainingAnalysisSegment({
        ...times,
        samples: samples.map(compactSample),
        jointSums,
        suggestions: [],
        advice: '',
      });
    }),
    ...more,
  });
}
const times = (count: number, sample: Sample = {}) => Array.from({ length: count }, () => sample);
const scores = (report: TrainingAnalysisReport) =>
  Object.fromEntries(TrainingSettlement.axesOf(TrainingSettlement.build({ report })));

test('the settlement has what is known, and no more', () => {
  expect(
    TrainingSettlement.build({ report: session([]), actionSteps: [{ name: 'x', startMs: 0, endMs: 9 }] }),
  ).toStrictEqual({
    axes: [],
  });
  const report = session([times(9)], { worstFrame: { tMs: 1 } });
  expect(TrainingSettlement.build({ report, courseCode: 'KT001', kcal: 12, lessonId: 0 })).toStrictEqual({
    axes: [],
    worstFrame: { tMs: 1 },
    kcal: 12,
    matchPercent: 90,
    courseCode: 'KT001',
    lessonId: 0,
  });
  const keys = Object.keys(TrainingSettlement.build({ report, courseCode: '', kcal: 0, lessonId: null }));
  expect(keys).toEqual(['axes', 'worstFrame', 'matchPercent']);
});

test.each<[string, TrainingAnalysisReport, object]>([
  ['ten samples', session([times(10)]), { stability: 70, flexibility: 60 }],
  ['ten samples, one of them still', session([times(9), [{ userStill: true }]]), {}],
  ['a long rest', session([times(15), times(35, { userStill: true })]), { stability: 70, flexibility: 60 }],
  ['hardly more than a rest', session([times(15), times(36, { userStill: true })]), {}],
  [
    'nine in rhythm are too few',
    session([times(9, { usesRhythmSimilarity: true }), times(1)], { symmetryScore: 0.5 }),
    { stability: 70, flexibility: 60, symmetry: 50 },
  ],
  [
    'ten in rhythm',
    session([times(10, { usesRhythmSimilarity: true })]),
    { stability: 70, flexibility: 60, rhythm: 50 },
  ],
  [
    'three segments that swing', // A deviation of 0.1 takes half of the consistency.
    session([
      times(4, { similarityScore: 0.8 - 0.1 * Math.sqrt(1.5) }),
      times(4),
      times(4, { similarityScore: 0.8 + 0.1 * Math.sqrt(1.5) }),
    ]),
    { stability: 60, flexibility: 60 },
  ],
  ['a minute less a second', session([times(60)]), { stability: 70, flexibility: 60 }],
  [
    'a minute in which strength faded', // A tenth of the score and half of the range.
    session([times(30), times(31, { similarityScore: 0.72, userMotion: 0.01 })]),
    { stability: 70, strength: 70, flexibility: 60 },
  ],
  [
    'a minute with a still reference',
    session([times(30, { targetMotion: 0 }), times(31, { similarityScore: 0.4 })]),
    { stability: 70, strength: 50, flexibility: 60 },
  ],
])('axes: %s', (_, report, expected) => {
  expect(scores(report)).toEqual(expected);
});

test('the steps of the course are judged, and their weak joints named', () => {
  const report = session([
    [
      ...times(3, { similarityScore: 0.9 }),
      ...times(2),
      ...times(3, { jointAnglesDifference: { torso: 16, leftElbow: -19 } }),
    ],
    times(4, { similarityScore: 0.7, jointAnglesDifference: { rightKnee: 24, rightHip: -24 } }),
    times(3, { jointAnglesDifference: { rightKnee: 6 } }),
  ]);
  const step = (name: string, from: number, to: number) => ({ name, startMs: from * 1000, endMs: to * 1000 });
  const actionSteps = [step('a', 0, 3), step('b', 3, 5), step('c', 5, 8), step('d', 8, 12), step('e', 12, 15)];
  const { actionGroups } = TrainingSettlement.build({ report, actionSteps });
  expect(actionGroups).toStrictEqual([
    { setNo: 1, ...actionSteps[0], score: 90, problem: false },
    { setNo: 2, ...actionSteps[2], score: 80, problem: false, weakRegion: '手臂', weakJoint: 'leftElbow' },
    { setNo: 3, ...actionSteps[3], score: 70, problem: true, weakRegion: '腿部', weakJoint: 'rightKnee' },
    { setNo: 4, ...actionSteps[4], score: 80, problem: false, weakRegion: '腿部', weakJoint: 'rightKnee' },
  ]);
});

test('stored axes are read as far as they make sense', () => {
  const axes = [{ key: 'rhythm', score: 72.6 }, { key: 3, score: 10 }, { key: 'strength', score: '8' }, null];
  expect([...TrainingSettlement.axesOf({ axes })]).toEqual([['rhythm', 73]]);
  expect([TrainingSettlement.axesOf(undefined).size, TrainingSettlement.axesOf({ axes: 'x' }).size]).toEqual([0, 0]);
});
