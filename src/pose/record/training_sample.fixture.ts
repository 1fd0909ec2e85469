import type { TrainingComparisonSample } from './training_analysis';

/** One comparison of someone who follows well. Tests change what they are about. */
export const goodSample: TrainingComparisonSample = {
  timestamp: 0,
  videoTimeMs: 0,
  similarityScore: 0.8,
  bestFrameSimilarity: 0.8,
  positionalSimilarity: 0.8,
  angularSimilarity: 0.8,
  rhythmSimilarity: 0.8,
  usesRhythmSimilarity: false,
  isMirrored: false,
  userMotion: 0.02,
  targetMotion: 0.02,
  jointAnglesDifference: {},
  suggestions: [],
  userStill: false,
};
