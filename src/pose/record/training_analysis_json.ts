import { type JsonMap, withoutMissing } from '../../platform/json_fields';
import { localIso } from '../../platform/local_time';
import {
  averagesIn,
  type TrainingAnalysisReport,
  type TrainingAnalysisSegment,
  type TrainingComparisonSample,
} from './training_analysis';

/** The report as others read it. The symmetry score and the worst frame travel with the settlement. */
export function reportToJson(report: TrainingAnalysisReport): JsonMap {
  return withoutMissing({
    startedAt: localIso(report.startedAt),
    endedAt: localIso(report.endedAt),
    ...averagesIn(report),
    summary: report.summary.trim() ? report.summary : undefined,
    segments: report.segments.length > 0 ? report.segments.map(segmentToJson) : undefined,
    samples: samplesToJson(report.samples),
  });
}

function segmentToJson(segment: TrainingAnalysisSegment): JsonMap {
  return withoutMissing({
    startedAt: localIso(segment.startedAt),
    endedAt: localIso(segment.endedAt),
    startVideoMs: segment.startVideoMs,
    endVideoMs: segment.endVideoMs,
    ...averagesIn(segment),
    advice: segment.advice.trim() ? segment.advice : undefined,
    samples: samplesToJson(segment.samples),
  });
}

function samplesToJson(samples: readonly TrainingComparisonSample[]): JsonMap[] | undefined {
  if (samples.length === 0) return undefined;
  return samples.map(({ jointAnglesDifference, suggestions, userStill, ...sample }) =>
    withoutMissing({
      ...sample,
      timestamp: localIso(sample.timestamp),
      jointAnglesDifference: Object.keys(jointAnglesDifference).length > 0 ? jointAnglesDifference : undefined,
      suggestions: suggestions.length > 0 ? suggestions : undefined,
      userStill: userStill || undefined,
    }),
  );
}
