import { signal } from '@preact/signals';
import { beforeEach, expect, test } from 'vitest';
import type { DetectionEngine } from '../../detection/detection_engine';
import { MainViewAutoSwitcher } from '../../detection/main_view_auto_switcher';
import { FakeClock } from '../../platform/fake/clock';
import { LocalCoachingCopy } from '../../pose/coach/local_coaching_copy';
import { PoseBloc } from '../../pose/compare/pose_bloc';
import { nothingCompared } from '../../pose/pose_types';
import { MainView } from './main_view';
import type { Phase } from './phase';

let clock: FakeClock;
let phase = signal<Phase>('idle');
let engine: { display: PoseBloc; isRunning: boolean; playerCount: number; session: unknown };
let video: { isPlaying: boolean; positionMs: number };
let view: MainView;

beforeEach(() => {
  clock = new FakeClock();
  phase = signal<Phase>('idle');
  engine = { display: new PoseBloc(), isRunning: true, playerCount: 1, session: undefined };
  video = { isPlaying: true, positionMs: 0 };
  view = new MainView(
    engine as unknown as DetectionEngine,
    video,
    new MainViewAutoSwitcher(clock),
    new LocalCoachingCopy(() => 0),
    phase,
    clock,
  );
  engine.display.startDetection();
});

const seeKneeOff = (degrees: number, similarityScore = 0.6, instantScore = similarityScore) =>
  engine.display.updateDisplaySnapshot({
    comparisonResult: {
      ...nothingCompared,
      similarityScore,
      instantScore,
      jointAnglesDifference: { leftKnee: -degrees },
    },
  });

test('a joint that stays far off is shown large with what to do, and follows how far it is off', async () => {
  phase.value = 'running';
  seeKneeOff(20.4);
  await clock.advance(1600);
  const { text, ...correction } = view.correction.value!;
  expect([view.isCameraLarge.value, correction]).toEqual([true, { joint: 'leftKnee', degrees: 20 }]);
  expect(text).toContain('左腿');

  seeKneeOff(9, 0.9);
  await clock.advance(400);
  expect(view.correction.value).toEqual({ joint: 'leftKnee', degrees: 9, text });
  await clock.advance(3000);
  expect([view.isCameraLarge.value, view.correction.value]).toEqual([false, undefined]);
});

test('single better pictures of a movement that goes wrong change nothing', async () => {
  phase.value = 'running';
  for (const score of [0.6, 0.2, 0.6, 0.2]) {
    seeKneeOff(40, 0.4, score);
    await clock.advance(400);
  }
  expect(view.correction.value).toMatchObject({ joint: 'leftKnee', degrees: 40 });
});

/** Coach and person are seen all the time. */
const inSight = { reference: { lastFoundAt: Infinity }, lastUserPoseAt: Infinity };

test.each([
  ['hardly off', () => seeKneeOff(14.9)],
  ['off, but doing well', () => seeKneeOff(20, 0.7)],
  [
    'listening to the coach',
    () => {
      engine.session = { ...inSight, isUserListening: true };
      seeKneeOff(40);
    },
  ],
  ['doing well again, while the shown score still climbs', () => seeKneeOff(20, 0.3, 0.9)],
  [
    'two players',
    () => {
      engine.playerCount = 2;
      seeKneeOff(30);
    },
  ],
])('no correction: %s', async (_, see) => {
  phase.value = 'running';
  see();
  await clock.advance(5000);
  expect([view.isCameraLarge.value, view.correction.value]).toEqual([false, undefined]);
});

test('nobody is corrected in a rest, and the video, which waits then, stays large', async () => {
  engine.session = inSight;
  phase.value = 'running';
  seeKneeOff(20);
  await clock.advance(1600);
  expect(view.correction.value).toBeDefined();

  video.isPlaying = false;
  await clock.advance(400);
  for (let second = 0; second < 15; second++) {
    expect([view.isCameraLarge.value, view.correction.value]).toEqual([false, undefined]);
    await clock.advance(1000);
  }
});

test('a tap always swaps the views, also in a correction; a pause and the end bring the video back', async () => {
  phase.value = 'running';
  seeKneeOff(20);
  await clock.advance(1600);
  view.swap();
  expect([view.isCameraLarge.value, view.correction.value]).toEqual([false, undefined]);
  await clock.advance(5000);
  expect(view.isCameraLarge.value).toBe(false);

  view.swap();
  expect(view.isCameraLarge.value).toBe(true);
  phase.value = 'paused';
  expect(view.isCameraLarge.value).toBe(false);
  view.swap();
  phase.value = 'ending';
  expect([view.isCameraLarge.value, clock.pending]).toEqual([false, 0]);
});
