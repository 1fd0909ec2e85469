import { beforeEach, expect, test } from 'vitest';
import { FakeClock } from '../platform/fake/clock';
import { hasAssignableTorso } from '../pose/compare/body_checks';
import { PoseAssigner } from '../pose/compare/pose_assigner';
import type { PoseData } from '../pose/pose_data';
import type { PoseComparisonResult } from '../pose/pose_types';
import { winnerOf } from '../pose/record/pk_session_summary';
import { someone } from '../pose/someone.fixture';
import { MultiPlayerPreviewScorer } from './multi_player_preview_scorer';
import { PreviewReferencePoseSampler } from './preview_reference_pose_sampler';

const comparison = {
  compareSingleFrame: (_: PoseData, user: PoseData) =>
    ({ similarityScore: user.score, jointAnglesDifference: { leftKnee: 12 } }) as unknown as PoseComparisonResult,
};

let scorer: MultiPlayerPreviewScorer;
beforeEach(() => {
  scorer = new MultiPlayerPreviewScorer(new PoseAssigner(hasAssignableTorso), comparison, (slot) => `P${slot + 1}`);
});

/** One picture, compared with the reference pose of that moment of the video. */
const see = (videoTimeMs: number, ...players: (PoseData | undefined)[]) =>
  scorer.updateFromSnapshots({
    snapshots: players.map((pose) => ({ pose })),
    playerCount: players.length,
    now: videoTimeMs,
    reference: { ...someone(1), videoTimeMs },
  });

test.each<[string, (PoseData | undefined)[], { winnerSlot: number; margin: number } | undefined]>([
  ['a clear lead', [someone(0.8), someone(0.7)], { winnerSlot: 0, margin: 0.1 }],
  ['too close', [someone(0.8), someone(0.78)], undefined],
  ['equal', [someone(0.6), someone(0.6)], undefined],
  ['both bad', [someone(0.2), someone(0.1)], undefined],
  ['against someone bad', [someone(0.2), someone(0.3)], { winnerSlot: 1, margin: 0.3 }],
  ['alone', [undefined, someone(0.9)], undefined],
  ['against someone hardly seen', [someone(0.9), someone(0.5, { visibility: 0.3 })], undefined],
])('a round: %s', (_, players, won) => {
  see(1000, ...players);
  see(1000, ...players);
  expect(scorer.consumeRoundHighlight()).toBeUndefined(); // It lasts as long as the reference pose.
  see(2000, undefined, undefined);

  const { rounds, totalRounds } = scorer.buildSessionSummary(2);
  expect([rounds.length, totalRounds]).toEqual(won ? [1, 1] : [0, 0]);
  expect(scorer.consumeRoundHighlight()?.winnerSlot).toBe(won?.winnerSlot);
  expect(scorer.consumeRoundHighlight()).toBeUndefined();
  if (!won) return;
  expect(rounds[0]).toMatchObject({ roundId: 1, winnerSlot: won.winnerSlot, targetTimeMs: 1000 });
  expect(rounds[0]!.margin).toBeCloseTo(won.margin);
});

test('the score bar keeps the score of a player who steps out, and the summary counts who took part', () => {
  see(0, someone(0.8, { visibility: 0.5 }), undefined);
  expect(scorer.jointAngleDiffs).toEqual([{ leftKnee: 12 }, {}]);
  see(0, undefined, undefined);
  const stepsOut = { label: 'P1', color: '#ff8b51', score: 0.8, inFrame: false };
  expect(scorer.entries.value).toEqual([stepsOut, { label: 'P2', color: '#57b0ff', score: 0, inFrame: false }]);
  expect(scorer.buildSessionSummary(2)).toMatchObject({ overallScorePercent: 80, playerCount: 2 });

  scorer.configureSlots(2);
  expect(scorer.entries.value[0]).toEqual(stepsOut);
  scorer.configureSlots(9);
  expect(scorer.entries.value.map(({ score }) => score)).toEqual([0, 0, 0, 0]);
});

test('whoever is missed in one picture is still in the round', () => {
  see(1000, someone(0.5), someone(0.9));
  see(1000, someone(0.5), undefined);
  see(2000, someone(0.5), undefined);
  expect(scorer.consumeRoundHighlight()).toMatchObject({ winnerSlot: 1, winnerScore: 0.9 });
  see(3000, someone(0.5), undefined);
  expect(scorer.consumeRoundHighlight()).toBeUndefined();
});

test('whoever comes later, to the left of the other, doesn’t get their score', () => {
  for (const ms of [0, 500, 1000]) see(ms, someone(0.8, { x: 500 }), undefined);
  see(1500, someone(0.3, { x: 100 }), someone(0.8, { x: 500 }));
  const { players } = scorer.buildSessionSummary(2);
  expect(players.map(({ score }) => Math.round(score * 10) / 10)).toEqual([0.3, 0.8]);
});

test('nobody wins by coming for a moment, or by staying for one', () => {
  const winner = () => winnerOf(scorer.buildSessionSummary(2));
  for (let ms = 0; ms <= 5000; ms += 500) see(ms, someone(0.6), undefined);
  for (let ms = 5500; ms <= 7000; ms += 500) see(ms, someone(0.6), someone(0.9));
  expect(winner()).toBeUndefined();
  for (let ms = 7500; ms <= 12_000; ms += 500) see(ms, someone(0.6), someone(0.9));
  expect(winner()).toMatchObject({ slot: 1 });
  scorer.resetScores();
  for (let ms = 0; ms <= 5000; ms += 500) see(ms, someone(0.6), undefined);
  for (let ms = 5500; ms <= 9000; ms += 500) see(ms, undefined, someone(0.9)); // They take turns.
  expect(winner()).toBeUndefined();
});

test('nobody has left the picture because the video shows a title', () => {
  const [snapshots, reference] = [[{ pose: someone(0.8) }], undefined];
  scorer.updateFromSnapshots({ snapshots, playerCount: 2, now: 0, reference });
  expect(scorer.entries.value).toMatchObject([{ score: 0, inFrame: true }, { inFrame: false }]);
});

test('whoever stands still can win nothing, and the result is that of the whole match', () => {
  const play = (fromMs: number, toMs: number, shares: number[], score: number) => {
    for (let ms = fromMs; ms < toMs; ms += 500) {
      const snapshots = [someone(0.9), someone(score)].map((pose) => ({ pose }));
      scorer.updateFromSnapshots({
        snapshots,
        playerCount: 2,
        now: ms,
        reference: { ...someone(1), videoTimeMs: ms },
        shares,
      });
    }
  };
  play(0, 60_000, [0, 1], 0.8);
  play(60_000, 90_000, [], 0.1); // The video waits.
  play(90_000, 100_000, [0, 1], 0.3);
  const { players, totalRounds } = scorer.buildSessionSummary(2);
  expect(players.map(({ score, roundWins }) => [Math.round(score * 10) / 10, roundWins])).toEqual([
    [0, 0],
    [0.7, totalRounds],
  ]);
  expect(scorer.entries.value.map(({ score, inFrame }) => [Math.round(score * 10) / 10, inFrame])).toEqual([
    [0, true],
    [0.3, true],
  ]);
});

test('round numbers go on after the scores were reset', () => {
  see(1000, someone(0.8));
  see(2000, someone(0.8));
  scorer.resetScores();
  see(3000, someone(0.8));
  see(4000, someone(0.8));
  expect(scorer.buildSessionSummary(1).rounds.map(({ roundId }) => roundId)).toEqual([2]);
});

test('the players of the preview are told apart by where they stand', () => {
  const at = (x: number, score: number) => {
    const pose = someone(score);
    return { ...pose, landmarks: pose.landmarks.map((one) => ({ ...one, x })) };
  };
  const candidates = [at(100, 0.4), at(500, 0.9)];
  scorer.update({ candidates, playerCount: 2, mirrored: true, now: 0, reference: someone(1) });
  expect(scorer.entries.value.map(({ score }) => score)).toEqual([0.9, 0.4]);
});

test('the coach is looked for every 900 ms, never twice at once, and not after the end', async () => {
  const clock = new FakeClock();
  const sampler = new PreviewReferencePoseSampler(clock);
  const answers: ((pose: PoseData | undefined) => void)[] = [];
  const sample = () => new Promise<PoseData | undefined>((resolve) => answers.push(resolve));
  sampler.start(sample);
  await clock.advance(1000);
  expect(answers).toHaveLength(1);
  const coach = someone(1);
  answers[0]!(coach);
  await clock.advance(900);
  expect([sampler.latest.value, answers.length]).toEqual([coach, 2]);

  sampler.stop({ clear: true });
  answers[1]!(coach);
  await clock.advance(5000);
  expect([sampler.latest.value, answers.length, clock.pending]).toEqual([undefined, 2, 0]);
});
