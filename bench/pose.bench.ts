import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { LiveComparison } from '../src/detection/live_comparison';
import { loadTable } from '../src/l10n/translate';
import { median } from '../src/platform/numbers';
import { percent } from '../src/platform/rounding';
import { FollowAlongScore } from '../src/pose/follow_along_score';
import { LocalCoachingCopy } from '../src/pose/local_coaching_copy';
import { RealtimeMotionComparator } from '../src/pose/realtime_motion_comparator';
import { UnifiedPoseComparison } from '../src/pose/unified_pose_comparison';
import { followers, followLesson } from './followers';
import { clipMs, exercises } from './moving_figure';

export async function run() {
  await loadTable('zh-CN');
  printScores();
  printCosts();
}

function printScores() {
  console.log('The score that people see, in percent');
  const parts = [...exercises, { name: 'whole lesson', startMs: 0, endMs: clipMs }];
  const rows = Object.entries(followers).map(([name, follower]) => {
    const comparison = new LiveComparison(new LocalCoachingCopy(() => 0.5));
    const samples = Array.from(followLesson(follower), (moment) => {
      return { videoTimeMs: moment.videoTimeMs, score: comparison.compare(moment).similarityScore };
    });
    const cells = parts.map(({ name: part, startMs, endMs }) => {
      const during = samples.filter(({ videoTimeMs }) => videoTimeMs >= startMs && videoTimeMs < endMs);
      return [part, percent(FollowAlongScore.aggregateSegment(during.map((sample) => sample.score)))];
    });
    return [name, Object.fromEntries(cells)];
  });
  console.table(Object.fromEntries(rows));
}

function printCosts() {
  runLessons(4); // Lets the engine compile.
  const memoryBefore = memoryInUse();
  const times = runLessons(20).sort((a, b) => a - b);
  const keptKilobytes = (memoryInUse() - memoryBefore) / 1024;
  const slowest = times[Math.floor(times.length * 0.99)]!;
  console.log('One tick, with ten comparisons of single poses and one of 8 poses with 12:');
  console.log(`${median(times).toFixed(3)} ms; one in a hundred takes more than ${slowest.toFixed(1)} ms`);
  console.log(`Memory kept after ${times.length} ticks: ${keptKilobytes.toFixed()} kB`);
}

/** The milliseconds of each tick that has everything to compare. */
function runLessons(count: number): number[] {
  return Array.from({ length: count }, () => {
    const copy = new LocalCoachingCopy(() => 0.5);
    const comparison = new UnifiedPoseComparison(copy);
    const comparator = new RealtimeMotionComparator(comparison, copy);
    return Array.from(followLesson(followers['700 ms late']!, 'densest'), (moment) => {
      const start = performance.now();
      const base = comparison.compareSingleFrame(moment.referencePose, moment.userPose);
      comparator.compare({ ...moment, base, userWindow: moment.userPoses });
      return { videoTimeMs: moment.videoTimeMs, milliseconds: performance.now() - start };
    });
  })
    .flat()
    .filter(({ videoTimeMs }) => videoTimeMs > 5000)
    .map(({ milliseconds }) => milliseconds);
}

function memoryInUse() {
  setFlagsFromString('--expose-gc');
  runInNewContext('gc')();
  return process.memoryUsage().heapUsed;
}
