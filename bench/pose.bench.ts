import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { loadTexts } from '../src/l10n/translate';
import { median } from '../src/platform/numbers';
import { percent } from '../src/platform/rounding';
import { LocalCoachingCopy } from '../src/pose/coach/local_coaching_copy';
import { ActivityGate } from '../src/pose/compare/activity_gate';
import { FollowAlongScore } from '../src/pose/compare/follow_along_score';
import { LiveComparison } from '../src/pose/compare/live_comparison';
import { RealtimeMotionComparator } from '../src/pose/compare/realtime_motion_comparator';
import { UnifiedPoseComparison } from '../src/pose/compare/unified_pose_comparison';
import { nothingCompared } from '../src/pose/pose_types';
import { exercises, holds } from './films';
import { follow, type Follower, followers, others } from './followers';

export async function run() {
  await loadTexts('zh-CN');
  console.log('The score that people see, in percent, for each exercise of the coach. First whoever follows:');
  printScores(followers, exercises);
  console.log('Whoever does something else:');
  printScores(others, exercises);
  console.log('While the coach holds a position, whoever follows:');
  printScores(followers, holds);
  console.log('Whoever does something else:');
  printScores(others, holds);
  for (const [who, person] of [
    ['follows', {}],
    ['stands still', others['stands still']!],
  ] as const) {
    const { score } = scoresOf('held squat', person, 180).at(-1)!;
    console.log(`After three minutes of a held squat, whoever ${who} has ${percent(score)} %`);
  }
  printReactions();
  printCosts();
}

function printScores(people: Record<string, Follower>, ofCoach: readonly string[]) {
  const rows = Object.entries(people).map(([name, person]) => {
    const cells = ofCoach.flatMap((exercise) => {
      const scores = scoresOf(exercise, person).filter(({ videoTimeMs }) => videoTimeMs >= 6000);
      return scores.length
        ? [[exercise, percent(FollowAlongScore.aggregateSegment(scores.map(({ score }) => score)))]]
        : [];
    });
    return [name, Object.fromEntries(cells)];
  });
  console.table(Object.fromEntries(rows));
}

function scoresOf(exercise: string, person: Follower, seconds?: number) {
  const comparison = new LiveComparison(new LocalCoachingCopy(() => 0.5));
  return Array.from(follow(exercise, person, seconds), (moment) => {
    return { videoTimeMs: moment.videoTimeMs, score: comparison.compare(moment).similarityScore };
  });
}

function printReactions() {
  const [stopMs, goOnMs] = [10_000, 20_000];
  for (const exercise of exercises.slice(0, 3)) {
    const scores = scoresOf(exercise, { restsAtMs: stopMs });
    const low = scores.find(({ videoTimeMs, score }) => videoTimeMs > stopMs && score < 0.4)!;
    const high = scores.find(({ videoTimeMs, score }) => videoTimeMs > goOnMs && score > 0.7)!;
    const [down, up] = [low.videoTimeMs - stopMs, high.videoTimeMs - goOnMs].map((ms) => (ms / 1000).toFixed(1));
    console.log(`${exercise}: below 40 % ${down} s after a stop, above 70 % ${up} s after going on`);
  }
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
  for (const who of ['follows', 'stands still']) {
    const gate = new ActivityGate();
    const checks = Array.from(follow('squat', others[who] ?? {}, 300), (moment) => {
      return timed(() => gate.apply(nothingCompared, moment));
    });
    console.log(`Whether somebody moves along, if that person ${who}: ${median(checks).toFixed(3)} ms`);
  }
}

/** The milliseconds of each tick that has everything to compare. */
function runLessons(count: number): number[] {
  return Array.from({ length: count }, () => {
    const copy = new LocalCoachingCopy(() => 0.5);
    const comparison = new UnifiedPoseComparison(copy);
    const comparator = new RealtimeMotionComparator(comparison, copy);
    return Array.from(follow('squat', { pace: 'densest' }, 80), (moment) => {
      const milliseconds = timed(() => {
        const base = comparison.compareSingleFrame(moment.referencePose, moment.userPose);
        comparator.compare({ ...moment, base, userWindow: moment.userPoses });
      });
      return { videoTimeMs: moment.videoTimeMs, milliseconds };
    });
  })
    .flat()
    .filter(({ videoTimeMs }) => videoTimeMs > 5000)
    .map(({ milliseconds }) => milliseconds);
}

function timed(work: () => unknown) {
  const start = performance.now();
  work();
  return performance.now() - start;
}

function memoryInUse() {
  setFlagsFromString('--expose-gc');
  runInNewContext('gc')();
  return process.memoryUsage().heapUsed;
}
