import type { Clock } from '../platform/clock';
import { LocalCoachingCopy } from '../pose/coach/local_coaching_copy';
import type { PoseData } from '../pose/pose_data';
import type { PoseComparisonResult } from '../pose/pose_types';
import type { TrainingAnalysisReport } from '../pose/record/training_analysis';
import { TrainingAnalysisRecorder } from './training_analysis_recorder';

/** What somebody is compared to who follows well but holds both arms too low. */
const lowArms: PoseComparisonResult = {
  similarityScore: 0.8,
  bestFrameSimilarity: 0.9,
  positionalSimilarity: 0.85,
  angularSimilarity: 0.7,
  rhythmSimilarity: 0.9,
  usesRhythmSimilarity: true,
  isMirrored: false,
  jointAnglesDifference: { leftElbow: -4, rightElbow: -3, leftShoulder: -24, rightShoulder: -18, leftHip: 5, torso: 2 },
  suggestions: [],
  urgentRealtimeHint: false,
};

function torsoAt(x: number, timestamp: number): PoseData {
  const types = ['leftShoulder', 'rightShoulder', 'leftHip', 'rightHip'] as const;
  const landmarks = types.map((type) => ({ type, x, y: 100, z: 0, visibility: 1 }));
  return { timestamp, landmarks, imageSize: { width: 300, height: 400 }, score: 1, isMirrored: false };
}

/** Records the two minutes of the demo lesson, or a longer one, a comparison each second. */
export function recordDemoLesson(
  comparison: Partial<PoseComparisonResult> = {},
  moves = true,
  minutes = 2,
): TrainingAnalysisReport {
  const start = new Date(2026, 0, 5, 8).getTime();
  let now = start;
  const clock = { now: () => now } as Clock;
  const recorder = new TrainingAnalysisRecorder(clock, new LocalCoachingCopy(() => 0));
  recorder.start();
  for (; now < start + minutes * 60_000; now += 1000) {
    recorder.record({
      result: { ...lowArms, ...comparison },
      userPose: torsoAt(0, now),
      referencePoses: [{ ...torsoAt(0, now), videoTimeMs: now - start }],
      videoTimeMs: now - start,
      targetMotion: 0.02,
      userMotion: moves ? 0.02 : 0,
      userStill: !moves,
      mayAdvise: true,
    });
  }
  return recorder.finish()!;
}
