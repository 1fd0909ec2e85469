import { afterEach, expect, test, vi } from 'vitest';
import { WebPoseDetector } from './pose_detector';

afterEach(() => void vi.useRealTimers());

const config = {
  maxPoses: 1,
  minDetectionConfidence: 0.5,
  minPresenceConfidence: 0.5,
  minTrackingConfidence: 0.5,
};

test('a phone that refuses the graphics for a while is asked every three seconds, not at each picture', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('window', globalThis);
  let starts = 0;
  let answer: object = {};
  class Worker {
    onmessage?(event: object): void;
    constructor() {
      starts++;
    }
    postMessage({ id }: { id: number }) {
      queueMicrotask(() => this.onmessage?.({ data: { id, answer } }));
    }
    terminate() {}
  }
  vi.stubGlobal('Worker', Worker);
  const detector = new WebPoseDetector({ at: vi.fn() });
  await detector.initialize(config);
  const close = vi.fn();
  const look = () => detector.processFrame({ close } as unknown as VideoFrame);

  answer = { error: 'no graphics' };
  for (let picture = 0; picture < 60; picture++) {
    await expect(look()).rejects.toThrow();
    vi.advanceTimersByTime(100);
  }
  expect(starts).toBe(2);
  expect(close).toHaveBeenCalledTimes(60); // A camera has room for a few pictures only.
  answer = { detection: { poses: [] } };
  expect(await look()).toEqual({ poses: [] });
});

test('the worker ends when it is idle, but not while it loads for the first time over a slow connection', async () => {
  vi.useFakeTimers();
  vi.stubGlobal('window', globalThis);
  const terminate = vi.fn();
  let startMs = 60_000;
  class Worker {
    onmessage?(event: object): void;
    terminate = terminate;
    postMessage({ id }: { id: number }) {
      setTimeout(() => this.onmessage?.({ data: { id, answer: {} } }), startMs);
    }
  }
  vi.stubGlobal('Worker', Worker);
  const start = new WebPoseDetector({ at: vi.fn() }).initialize(config);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(terminate).not.toHaveBeenCalled();
  await start;
  vi.advanceTimersByTime(30_000);
  expect(terminate).toHaveBeenCalled();

  startMs = 86_400_000; // As good as never.
  const trouble = new WebPoseDetector({ at: vi.fn() }).initialize(config).catch(String);
  await vi.advanceTimersByTimeAsync(600_000);
  expect(await Promise.race([trouble, 'still waits'])).toContain('disposed');
});
