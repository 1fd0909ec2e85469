import { webClock } from '../../src/platform/web/clock';
import { webFiles } from '../../src/platform/web/files';
import { webRecordBox } from '../../src/platform/web/record_box';
import { trainingAnalysisReport, trainingAnalysisSegment } from '../../src/pose/record/training_analysis';
import { goodSample } from '../../src/pose/record/training_sample.fixture';
import { TrainingHistoryStore } from '../../src/report/training_history_store';

/** The app's history without the app around it. */
async function open() {
  const store = new TrainingHistoryStore(webRecordBox('training_history'), webFiles, webClock, { userId: 1 });
  await store.ready;
  return store;
}

/** Some half an hour of training, which makes a record of 100 kB. */
function longSession(startedAt: number) {
  const segments = Array.from({ length: 250 }, (_, index) => {
    const score = 0.5 + ((index * 7919) % 4999) / 10_000;
    const sample = {
      ...goodSample,
      timestamp: startedAt + index * 8000,
      videoTimeMs: index * 8000,
      similarityScore: score,
      bestFrameSimilarity: score / 1.1,
      positionalSimilarity: score / 1.2,
      angularSimilarity: score / 1.3,
      rhythmSimilarity: score / 1.4,
    };
    return trainingAnalysisSegment({
      startedAt: sample.timestamp,
      endedAt: sample.timestamp + 8000,
      startVideoMs: sample.videoTimeMs,
      endVideoMs: sample.videoTimeMs + 7800,
      samples: [sample],
      jointSums: [],
      suggestions: [],
      advice: '动作还行，节奏再跟视频对齐一些',
    });
  });
  const samples = segments.flatMap((segment) => segment.samples);
  const endedAt = startedAt + 2_000_000;
  const report = trainingAnalysisReport({ startedAt, endedAt, samples, segments, summary: '' });
  return { report, localSummary: '整体跟练不错，继续保持', videoTitle: String(startedAt) };
}

const exposed = { open, longSession, files: webFiles };

declare global {
  var trainingHistory: typeof exposed;
}
globalThis.trainingHistory = exposed;
