import type { JsonMap } from '../platform/json_fields';
import { sumJoints } from '../pose/record/joint_sums';
import {
  type TrainingAnalysisReport,
  type TrainingAnalysisSegment,
  trainingAnalysisSegment,
  type TrainingComparisonSample,
} from '../pose/record/training_analysis';
import { reportContext, segmentContext, sessionMeta } from './training_context_builder';

/** What the AI is to know about the training on the screen. The screen keeps it current. */
export class TrainingContextStore {
  scene?: 'pose_training' | 'pose_training_report' | undefined;
  #sessionMeta: JsonMap = {};
  #report?: TrainingAnalysisReport | undefined;
  /** Closed, or the one that is being recorded. */
  #segment?: TrainingAnalysisSegment | undefined;
  #advice?: string | undefined;

  registerPoseTraining(videoTitle: string, videoUrl: string) {
    this.clear();
    this.scene = 'pose_training';
    this.#sessionMeta = sessionMeta(videoTitle, videoUrl);
  }

  /** Of the segment under way. Without a new advice the last one stays. */
  updateLatestSegment(samples: readonly TrainingComparisonSample[], advice = this.#advice) {
    const [first, last] = [samples[0], samples.at(-1)];
    this.#advice = advice;
    this.#segment =
      first &&
      last &&
      trainingAnalysisSegment({
        startedAt: 0,
        endedAt: 0,
        startVideoMs: first.videoTimeMs,
        endVideoMs: last.videoTimeMs,
        samples: [...samples],
        jointSums: sumJoints(samples),
        suggestions: samples.flatMap((sample) => sample.suggestions),
        advice: '',
      });
  }

  updateLatestCompletedSegment(segment: TrainingAnalysisSegment, advice?: string) {
    this.#segment = segment;
    this.#advice = advice;
    this.scene ??= 'pose_training';
  }

  updateLatestReport(report: TrainingAnalysisReport) {
    this.#report = report;
    this.scene = 'pose_training_report';
  }

  /** `progress` is the part of the video that was played, 0..1. What isn't known stays as it was. */
  updateProgress(elapsedSec: number | undefined, progress: number | undefined) {
    if (Object.keys(this.#sessionMeta).length === 0) return;
    this.#sessionMeta = {
      ...this.#sessionMeta,
      ...(progress !== undefined && { progress }),
      ...(elapsedSec !== undefined && { elapsedSec }),
    };
  }

  clear() {
    this.scene = undefined;
    this.#sessionMeta = {};
    this.#report = undefined;
    this.#segment = undefined;
    this.#advice = undefined;
  }

  snapshot(): JsonMap {
    return {
      ...this.#sessionMeta,
      ...(this.#segment && { latestSegment: segmentContext(this.#segment, this.#advice) }),
      ...(this.#report && { latestReport: reportContext(this.#report) }),
    };
  }
}
