import { scoreOnly, type TrainingSessionDetail } from '../../pose/record/training_session_record';

/** Ten minutes of a warm-up, of which no more than the score is known. */
export const finishedSession: TrainingSessionDetail = {
  id: 'a',
  videoTitle: '热身',
  startedAt: 0,
  endedAt: 600_000,
  durationSec: 600,
  localSummary: '不错',
  ...scoreOnly(80),
};
