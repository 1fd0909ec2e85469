import { signal } from '@preact/signals';
import { beforeEach, expect, test } from 'vitest';
import type { DetectionSession } from '../../detection/detection_session';
import { MultiPlayerPreviewScorer } from '../../detection/multi_player_preview_scorer';
import { PreviewReferencePoseSampler } from '../../detection/preview_reference_pose_sampler';
import type { LensDirection } from '../../platform/camera';
import { FakeClock } from '../../platform/fake/clock';
import { hasAssignableTorso } from '../../pose/compare/body_checks';
import { PoseAssigner } from '../../pose/compare/pose_assigner';
import { PoseBloc } from '../../pose/compare/pose_bloc';
import type { PoseData } from '../../pose/pose_data';
import { nothingCompared } from '../../pose/pose_types';
import { someone } from '../../pose/someone.fixture';
import type { LessonVideo } from './lesson_video';
import type { Phase } from './phase';
import type { TrainingCamera } from './training_camera';
import { TwoPlayerMatch } from './two_player_match';

let clock: FakeClock;
let phase = signal<Phase>('idle');
let players = signal(2);
let seen = signal<readonly PoseData[]>([]);
let lens = signal<LensDirection | undefined>('back');
let looks: number[];
let display: PoseBloc;
let assigner: PoseAssigner;
let session: DetectionSession | undefined;
let match: TwoPlayerMatch;

beforeEach(() => {
  clock = new FakeClock();
  phase = signal<Phase>('idle');
  players = signal(2);
  seen = signal<readonly PoseData[]>([]);
  lens = signal('back');
  looks = [];
  session = undefined;
  display = new PoseBloc();
  assigner = new PoseAssigner(hasAssignableTorso);
  const compareSingleFrame = (_: PoseData, user: PoseData) => ({ ...nothingCompared, similarityScore: user.score });
  match = new TwoPlayerMatch({
    scorer: new MultiPlayerPreviewScorer(assigner, { compareSingleFrame }, (slot) => `P${slot + 1}`),
    sampler: new PreviewReferencePoseSampler(clock),
    detection: {
      processVideoAtTime: async (_, videoTimeMs) => {
        looks.push(videoTimeMs);
        return [{ ...someone(1, { x: 300 }), videoTimeMs }];
      },
    },
    camera: {
      get playerCount() {
        return players.value;
      },
      preview: { poses: seen },
      service: {
        get lensDirection() {
          return lens.value;
        },
      },
    } as unknown as TrainingCamera,
    video: { state: signal('ready'), path: 'a.mp4', positionMs: 0 } as unknown as LessonVideo,
    engine: {
      display,
      poseAssigner: assigner,
      get session() {
        return session;
      },
    },
    phase,
    clock,
  });
});

const scores = () => match.scorer.entries.value.map(({ score }) => score);

/** The engine has looked at a picture, while the video shows that moment. */
function follow(videoTimeMs: number, left: number, right: number) {
  const people = [someone(left, { x: 100 }), someone(right, { x: 500 })];
  assigner.assign(people, people[0]!.imageSize, false);
  display.updateDisplaySnapshot({ userPose: people[0], targetPose: { ...someone(1, { x: 300 }), videoTimeMs } });
}

function begin() {
  phase.value = 'preparing';
  display.startDetection();
  phase.value = 'running';
}

test('both are scored before the match, and begin it from nothing', async () => {
  seen.value = [someone(0.4, { x: 100 }), someone(0.9, { x: 500 })];
  await clock.advance(2000);
  expect([scores(), looks]).toEqual([[0.4, 0.9], [0]]); // The video stands: one look is enough.

  begin();
  expect([scores(), clock.pending]).toEqual([[0, 0], 0]);
  expect(match.players.map(({ inFrame }) => inFrame)).toEqual([true, true]); // They stand there, though not scored yet.
  expect(match.finish()).toMatchObject({ totalRounds: 0, overallScorePercent: 0 });
});

test('each round shows its winner for a moment, and whether that is somebody else', async () => {
  begin();
  const won: unknown[] = [];
  match.roundWon.subscribe((round) => void won.push(round && [round.winnerLabel, round.isNewWinner]));
  follow(0, 0.9, 0.5);
  follow(500, 0.9, 0.5);
  await clock.advance(1000);
  follow(1000, 0.3, 0.8);
  await clock.advance(1000);
  follow(1500, 0.3, 0.8);
  await clock.advance(1500);
  expect(won).toEqual([undefined, ['P1', true], ['P1', false], ['P2', true], undefined]);
  expect([match.summary, match.finish()]).toMatchObject(Array(2).fill({ totalRounds: 3, playerCount: 2 }));
});

test('another lens shows the players the other way round, and their points go along', () => {
  begin();
  for (const ms of [0, 500, 1000]) follow(ms, 0.9, 0.5);
  lens.value = undefined; // Most phones open only one camera at a time.
  lens.value = 'front';
  follow(1500, 0.5, 0.9);
  follow(2000, 0.5, 0.9);
  const { players: both, rounds } = match.finish()!;
  expect(both.map(({ roundWins }) => roundWins)).toEqual([0, 4]);
  expect(rounds.map(({ winnerLabel }) => winnerLabel)).toEqual(Array(4).fill('P2'));
});

test('whoever is missed for a moment has not left the picture', async () => {
  begin();
  session = { canDeliverCoaching: true, playerShares: [1, 1] } as unknown as DetectionSession;
  follow(0, 0.9, 0.5);
  const areThere = [];
  for (const ms of [1000, 2000]) {
    await clock.advance(1000);
    assigner.assign([someone(0.9, { x: 100 })], undefined, false);
    display.updateDisplaySnapshot({ userPose: someone(0.9), targetPose: { ...someone(1), videoTimeMs: ms } });
    areThere.push(match.players.map(({ inFrame }) => inFrame));
  }
  expect(areThere).toEqual([
    [true, true],
    [true, false],
  ]);

  phase.value = 'paused';
  await clock.advance(60_000);
  phase.value = 'running';
  expect(match.players.map(({ inFrame }) => inFrame)).toEqual([true, true]); // The next picture is yet to come.
});

test('one person alone has no match', async () => {
  players.value = 1;
  seen.value = [someone(0.4, { x: 100 })];
  await clock.advance(1000);
  begin();
  follow(0, 0.9, 0.5);
  follow(500, 0.9, 0.5);
  expect([match.finish(), match.roundWon.value, looks.length]).toEqual([undefined, undefined, 1]);
  match.onClose();
  expect(clock.pending).toBe(0);
});
