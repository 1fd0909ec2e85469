import { expect, test } from 'vitest';
import { FakeClock } from '../platform/fake/clock';
import { MatchaTtsIsolateEngine, type SpeechWorker } from './matcha_tts_isolate_engine';
import type { Answer, Order } from './matcha_tts_worker';

class FakeWorker implements SpeechWorker {
  onmessage: SpeechWorker['onmessage'] = null;
  onerror: SpeechWorker['onerror'] = null;
  readonly orders: { id: number; order: Order }[] = [];
  isTerminated = false;

  postMessage(message: { id: number; order: Order }) {
    this.orders.push(message);
  }

  terminate() {
    this.isTerminated = true;
  }

  answer(answer: Answer, id = this.orders.at(-1)!.id) {
    this.onmessage!({ data: { id, answer } } as MessageEvent);
  }
}

async function setUp() {
  const workers: FakeWorker[] = [];
  const clock = new FakeClock();
  const newWorker = () => {
    workers.push(new FakeWorker());
    return workers.at(-1)!;
  };
  const engine = new MatchaTtsIsolateEngine(newWorker, clock);
  const start = async () => {
    const starting = engine.ensureStarted({});
    workers.at(-1)!.answer({});
    return starting;
  };
  return { workers, clock, engine, start };
}

test('starts one worker, makes a sound and stops', async () => {
  const { workers, engine } = await setUp();
  expect(await engine.generateToWaveFile('早', 1)).toBeUndefined();

  const starts = [engine.ensureStarted({}), engine.ensureStarted({})];
  workers[0]!.answer({});
  expect(await Promise.all(starts)).toEqual([true, true]);
  expect(workers).toHaveLength(1);

  const sound = engine.generateToWaveFile('你好', 1.12);
  workers[0]!.answer({ wave: new ArrayBuffer(600) });
  expect((await sound)?.size).toBe(600);

  const cutOff = engine.generateToWaveFile('你好', 1.12);
  engine.dispose();
  expect(await cutOff).toBeUndefined();
  expect(workers[0]!.isTerminated).toBe(true);
});

const broken: [string, (worker: FakeWorker, clock: FakeClock) => unknown][] = [
  ['hangs', (_, clock) => clock.advance(90_000)],
  ['crashes', (worker) => worker.onerror!({ message: 'gone' } as ErrorEvent)],
  ['runs out of memory', (worker) => worker.answer({ error: 'memory', hasCrashed: true })],
];
test.each(broken)('a worker that %s is replaced at the next start', async (_, breakIt) => {
  const { workers, clock, engine, start } = await setUp();
  await start();
  const sound = engine.generateToWaveFile('你好', 1);
  await breakIt(workers[0]!, clock);
  expect(await sound).toBeUndefined();
  expect([engine.ready, workers[0]!.isTerminated, clock.pending]).toEqual([false, true, 0]);

  expect(await start()).toBe(true);
  expect(workers).toHaveLength(2);
});

test('a text that cannot be spoken leaves the worker alone, and so does a long queue', async () => {
  const { workers, clock, engine, start } = await setUp();
  await start();
  const [first, second] = [engine.generateToWaveFile('***', 1), engine.generateToWaveFile('你好', 1)];
  await clock.advance(80_000);
  workers[0]!.answer({ error: 'empty text', hasCrashed: false }, workers[0]!.orders[1]!.id);
  await clock.advance(80_000);
  workers[0]!.answer({ wave: new ArrayBuffer(600) });
  expect([await first, (await second)?.size, engine.ready]).toEqual([undefined, 600, true]);
});
