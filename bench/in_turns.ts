import { median } from '../src/platform/numbers';

type Step = () => Promise<void>;

interface Given {
  bare: Step;
  ours: Step;
  rounds: number;
  /** The first rounds, which don't count */
  warmUp: number;
}

/** What each step takes. They run in turns, so that both meet the same machine. */
export async function timeInTurns({ bare, ours, rounds, warmUp }: Given) {
  const times = { bare: [] as number[], ours: [] as number[] };
  for (let round = 0; round < rounds; round++) {
    times.bare.push(await timed(bare));
    times.ours.push(await timed(ours));
  }
  return { bareMs: median(times.bare.slice(warmUp)), oursMs: median(times.ours.slice(warmUp)) };
}

async function timed(step: Step) {
  const start = performance.now();
  await step();
  return performance.now() - start;
}
