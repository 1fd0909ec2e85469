import { expect, test } from 'vitest';
import { recordDemoLesson } from '../report/recorded_lesson.fixture';
import { reportContextForAi } from './chinese_report_context';
import { reportContext } from './training_context_builder';

const steady = recordDemoLesson();
const rising = {
  ...steady,
  samples: steady.samples.map((sample, index) => ({
    ...sample,
    similarityScore: 0.4 + index / 400,
    suggestions: ['慢一点', '抬高', '收紧核心'],
    jointAnglesDifference: { leftKnee: 3.14, torso: -9, rightHip: 1, leftHip: 2, rightElbow: 0 },
  })),
  segments: steady.segments.map((segment, index) => ({
    ...segment,
    averageScore: index === 3 ? 0.5 : 0.7,
    suggestions: [index % 2 ? '抬高' : '慢一点', ' 慢一点 ', ''],
  })),
};

test('a session that went better and better', () => {
  const context = reportContext(rising, ' ');
  expect(context).toMatchObject({
    startedAt: '2026-01-05T08:00:00.000',
    scoreTrend: 'up',
    scoreRange: { min: 0.4, max: 0.6975, minPercent: 40, maxPercent: 70 },
    scoreStdDev: 0.0866,
    topSuggestions: ['慢一点', '抬高'],
    highlightSegments: { best: { index: 0, scorePercent: 70 }, worst: { index: 3, scorePercent: 50 } },
    localSummary: steady.summary,
  });
  expect(context.samples.map((sample) => sample.t / 1000)).toEqual([
    0, 5, 10, 16, 21, 26, 31, 36, 41, 47, 52, 57, 62, 67, 72, 78, 83, 88, 93, 98, 103, 109, 114, 119,
  ]);
  expect(context.samples[0]).toMatchObject({
    joints: { torso: -9, leftKnee: 3.1, leftHip: 2, rightHip: 1 },
    suggestions: ['慢一点', '抬高'],
  });
  expect(reportContextForAi(rising).samples[0]!.joints).toEqual({ torso: -9, 左膝: 3.1, 左髋: 2, 右髋: 1 });
});

test('a session in which nobody was seen', () => {
  const averages = { averageScore: 0, averageBestFrame: 0, averagePosition: 0, averageAngle: 0, averageRhythm: 0 };
  expect(reportContext({ ...steady, ...averages, activeRatio: 0, samples: [], segments: [] })).toMatchObject({
    weakestDimension: '节奏',
    weakestRegion: undefined,
    lowActivity: true,
    scoreTrend: 'flat',
    scoreRange: { min: 0, max: 0 },
    worstJointsTop5: [],
    highlightSegments: {},
    samples: [],
  });
});
