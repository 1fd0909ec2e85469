import { expect, test } from 'vitest';
import { trainingAnalysisSegment } from '../pose/record/training_analysis';
import { goodSample } from '../pose/record/training_sample.fixture';
import { recordDemoLesson } from '../report/recorded_lesson.fixture';
import { TrainingContextStore } from './training_context_store';

const samples = Array.from({ length: 40 }, (_, index) => ({
  ...goodSample,
  videoTimeMs: index * 200,
  angularSimilarity: 0.6,
  jointAnglesDifference: { leftKnee: -20, rightKnee: 18 },
  suggestions: ['慢一点'],
}));

test('the segment under way, as the AI reads it', () => {
  const store = new TrainingContextStore();
  store.updateLatestSegment(samples, ' 膝盖再弯一点 ');
  store.updateLatestSegment(samples);
  const { latestSegment } = store.snapshot() as { latestSegment: { samples: { t: number }[] } };
  expect(Object.keys(latestSegment)).toEqual([
    'algorithm',
    'windowSec',
    'startVideoMs',
    'endVideoMs',
    'durationMs',
    'sampleCount',
    'averageScore',
    'scorePercent',
    'dimensions',
    'dimensionPercents',
    'weakestDimension',
    'weakestDimensionKey',
    'weakestRegion',
    'weakestRegionLabel',
    'scoreTrend',
    'scoreRange',
    'scoreStdDev',
    'activeRatio',
    'activePercent',
    'lowActivity',
    'worstJointsTop5',
    'bestJointsTop3',
    'topSuggestions',
    'samples',
    'localAdvice',
  ]);
  expect(latestSegment).toMatchObject({
    durationMs: 7800,
    sampleCount: 40,
    weakestDimension: '角度（偏髋部）',
    worstJointsTop5: [
      { joint: 'leftKnee', avgDeltaDeg: -20, direction: '更屈' },
      { joint: 'rightKnee', avgDeltaDeg: 18, direction: '更伸' },
    ],
    topSuggestions: ['慢一点'],
    localAdvice: '膝盖再弯一点',
  });
  expect(latestSegment.samples.map(({ t }) => t / 200)).toEqual([
    0, 3, 5, 8, 10, 13, 16, 18, 21, 23, 26, 29, 31, 34, 36, 39,
  ]);
  expect(latestSegment.samples[0]).toMatchObject({ joints: { leftKnee: -20, rightKnee: 18 } });
});

test('a closed segment takes its place, and the report joins it', () => {
  const store = new TrainingContextStore();
  store.updateProgress(3, 0.1);
  expect(store.snapshot()).toEqual({}); // No training was registered.

  const standing = { startVideoMs: 5000, endVideoMs: 5000, jointSums: [], suggestions: [], advice: '沉肩' };
  store.updateLatestSegment(samples, '慢一点');
  store.updateLatestCompletedSegment(
    trainingAnalysisSegment({ ...standing, startedAt: 1000, endedAt: 9000, samples: [goodSample] }),
  );
  expect(store.snapshot()).toMatchObject({ latestSegment: { durationMs: 8000, localAdvice: '沉肩' } });
  expect(store.scene).toBe('pose_training');

  const report = recordDemoLesson();
  store.updateLatestReport(report);
  store.updateLatestCompletedSegment(report.segments[0]!);
  expect(store.scene).toBe('pose_training_report');
  expect(store.snapshot()).toMatchObject({ latestReport: { scorePercent: 80, localSummary: report.summary } });

  store.clear();
  expect([store.scene, store.snapshot()]).toEqual([undefined, {}]);
});
