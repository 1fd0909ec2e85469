import { signal } from '@preact/signals';
import { expect, test } from 'vitest';
import { PoseBloc } from '../../pose/compare/pose_bloc';
import { nothingCompared } from '../../pose/pose_types';
import { someone } from '../../pose/someone.fixture';
import { formOf, markedPeople } from './seen_people';
import type { TrainingParts } from './training_controller';

const [good, better, faint] = [someone(0.5), someone(0.8), someone(0.9, { visibility: 0.54 })];
const knee = { joint: 'leftKnee', degrees: 20, text: '' };

type Given =
  | 'phase'
  | 'correction'
  | 'pulse'
  | 'score'
  | 'isUserMissing'
  | 'isPlaying'
  | 'positionMs'
  | 'isCoachSeen'
  | 'isSettled'
  | 'instantScore'
  | 'isUserListening';

function screen(given: Partial<Record<Given, unknown>>) {
  const { phase = 'running', correction, pulse, score = 0.8, isUserMissing = false } = given;
  const { isPlaying = true, positionMs = 10_000, isCoachSeen = true, isSettled = true } = given;
  const { instantScore, isUserListening } = given;
  const actionTimeline = { compareAt: (ms: number) => ms > 6000 };
  const display = new PoseBloc();
  display.startDetection();
  display.updateDisplaySnapshot({
    userPose: good,
    targetPose: isCoachSeen ? better : undefined,
    comparisonResult: {
      ...nothingCompared,
      similarityScore: score as number,
      instantScore: instantScore as number,
      jointAnglesDifference: { leftKnee: 20 },
    },
    isUserMissing: isUserMissing as boolean,
  });
  const training = {
    flow: { phase: signal(phase) },
    camera: { playerCount: 1, isSkeletonShown: signal(true), preview: { poses: signal([good, better]) } },
    video: { isPlaying, positionMs },
    engine: {
      display,
      actionTimeline,
      session: { canDeliverCoaching: isSettled, isUserListening },
      poseAssigner: { lastSnapshots: [{ pose: good }, { pose: better }, { pose: faint }, {}] },
    },
    mainView: { correction: signal(correction) },
    live: { pulse: signal(pulse) },
    match: { roundWon: signal({ winnerSlot: 1 }), scorer: { entries: signal([]) } },
  };
  return training as unknown as TrainingParts & { camera: { playerCount: number } };
}

const marksOf = (training: TrainingParts) =>
  markedPeople(training).map((person) => person && [person.score, person.focus?.label, person.isHighlighted]);

test.each([
  ['before a training: the one seen best', { phase: 'idle' }, [[0.8, undefined, undefined]]],
  ['while it starts', { phase: 'countdown' }, []],
  ['between two pulses', {}, []],
  ['in a pulse', { pulse: [{ leftKnee: 20 }] }, [[0.5, undefined, undefined]]],
  ['in a correction', { correction: knee }, [[0.5, '左膝 · 偏差 20°', undefined]]],
])('whose joints are marked %s', (_, given, expected) => {
  expect(marksOf(screen(given))).toEqual(expected);
});

test('players keep their places, marked or not, and the winner of the round stands out', () => {
  const before = screen({ phase: 'idle' });
  before.camera.playerCount = 4;
  expect(marksOf(before)).toEqual([[0.5, undefined, false], [0.8, undefined, true], undefined, undefined]);

  const training = screen({ pulse: [{}, { leftKnee: 3 }, { leftKnee: 3 }, {}] });
  training.camera.playerCount = 4;
  expect(marksOf(training)).toEqual([undefined, [0.8, undefined, true], undefined, undefined]);
});

test.each([
  ['idle', { phase: 'paused' }],
  ['idle', { isUserMissing: true, score: 0.2 }],
  ['idle', { isPlaying: false, score: 0.2 }],
  ['idle', { positionMs: 2000, score: 0 }],
  ['idle', { isCoachSeen: false, score: 0 }],
  ['idle', { isSettled: false, score: 0.4 }],
  ['idle', { isUserListening: true, score: 0.2 }],
  ['idle', { score: 0.3, instantScore: 0.9 }], // Back after a stop
  ['good', { isSettled: false }],
  ['good', { score: 0.7 }],
  ['bad', { score: 0.69 }],
  ['bad', { correction: knee }],
])('the border is %s: %o', (form, given) => {
  expect(formOf(screen(given))).toBe(form);
});

test.each([
  ['good', [0.2, 0.9], {}],
  ['bad', [0.2, 0.6], {}],
  ['idle', [0, 0], {}],
  ['idle', [0.2, 0.6], { score: 0.3, instantScore: 0.9 }], // Both are back after a stop.
])('in a match, the border tells of the player who leads: %s for %j', (form, scores, given) => {
  const training = screen({ score: 0.3, ...given });
  training.camera.playerCount = 2;
  training.match.scorer.entries.value = scores.map((score) => ({ label: '', color: '', score, inFrame: true }));
  expect(formOf(training)).toBe(form);
});
