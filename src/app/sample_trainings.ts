import type { Clock } from '../platform/clock';
import { addDays } from '../platform/local_time';
import { clamp } from '../platform/numbers';
import type { PoseData, PoseLandmarkType } from '../pose/pose_data';
import { slotColor, type PkSessionSummary } from '../pose/record/pk_session_summary';
import * as PkTrainingReport from '../report/pk_training_report';
import { applyAiReply } from '../report/rx_reply';
import { TrainingAnalysisRecorder } from '../report/training_analysis_recorder';
import { composeLocal, ensureDiagnosisFilled } from '../report/training_rx_report';
import * as TrainingSettlement from '../report/training_settlement';
import { coachingCopy, courseKnowledge, trainingHistory } from './training_services';

interface Sample {
  title: string;
  /** 0..1 */
  score: number;
  seconds: number;
  /** Of the classroom's courses */
  lessonId?: number;
  hasKnowledge?: boolean;
  hasPicture?: boolean;
  aiSummary?: string;
}

const warmUp = { title: '全身热身', lessonId: 101, hasKnowledge: true };
const praise = '动作很稳，肩膀放松得比上次好。下次把下蹲再做深一点，膝盖对准脚尖。';

/** The newest first, a day apart */
const trainings: Sample[] = [
  { ...warmUp, score: 0.88, seconds: 620, hasPicture: true, aiSummary: praise },
  { ...warmUp, score: 0.79, seconds: 600 },
  { title: '燃脂有氧', score: 0.74, seconds: 1990, lessonId: 102, hasPicture: true },
  { title: '', score: 0.58, seconds: 95 },
  { title: '办公室肩颈放松', score: 0.2, seconds: 40 },
  { title: 'Full-body strength and balance for people who sit all day, part two', score: 0.66, seconds: 300 },
  { title: '睡前拉伸', score: 0.93, seconds: 480, aiSummary: praise.repeat(55) },
  { title: '核心激活', score: 0.45, seconds: 240, hasKnowledge: true },
  { ...warmUp, score: 0.62, seconds: 605, hasPicture: true },
];

/** Of two players: how many rounds each won, and their scores */
const matches: [wins: number, score: number][][] = [
  [
    [4, 0.82],
    [3, 0.79],
  ],
  [
    [1, 0.55],
    [6, 0.9],
  ],
  [
    [2, 0.724],
    [2, 0.716],
  ],
];

/** Puts a dozen trainings into the history, for whoever works on its screens. */
export async function addSampleTrainings() {
  const picture = await (await fetch('/media/covers/yoga_flow.webp')).blob();
  for (const [daysAgo, sample] of trainings.entries()) await addTraining(sample, daysAgo, picture);
  for (const players of matches) await addMatch(players);
}

async function addTraining(sample: Sample, daysAgo: number, picture: Blob) {
  const { title, lessonId, hasKnowledge, hasPicture, aiSummary } = sample;
  const report = record(sample, addDays(Date.now(), -daysAgo) - sample.seconds * 1000);
  const knowledgeBase = hasKnowledge ? await courseKnowledge.load('hiit_gaoqiangdu_xunlian_reshen') : undefined;
  const session = { report, knowledgeBase, localSummary: report.summary };
  const local = ensureDiagnosisFilled(composeLocal(session), session);
  const reply = aiSummary && applyAiReply(JSON.stringify({ summary: aiSummary }), local, session);
  const actionSteps = knowledgeBase?.reportActionSteps();
  const settlement = TrainingSettlement.build({
    report,
    actionSteps,
    courseCode: lessonId ? 'KT001' : undefined,
    lessonId,
    kcal: 86,
  });
  await trainingHistory.saveFromReport({
    report,
    localSummary: report.summary,
    aiSummary: reply ? reply.aiSummary : undefined,
    rxReport: { ...(reply ? reply.report : local), ...settlement },
    videoTitle: title,
    ...(hasPicture && { snapshot: picture }),
  });
}

async function addMatch(results: [wins: number, score: number][]) {
  const players = results.map(([roundWins, score], slot) => {
    return { slot, label: `P${slot + 1}`, color: slotColor(slot), score, roundWins, inFrame: true };
  });
  const winners = players.flatMap((player) => Array.from({ length: player.roundWins }, () => player));
  const rounds = winners.map(({ slot, label, score }, index) => {
    return {
      roundId: index + 1,
      winnerSlot: slot,
      winnerLabel: label,
      winnerScore: score,
      margin: 0.1,
      targetTimeMs: 0,
    };
  });
  const scorePercent = Math.round(Math.max(...players.map(({ score }) => score)) * 100);
  const counts = { totalRounds: rounds.length, playerCount: players.length, overallScorePercent: scorePercent };
  const summary: PkSessionSummary = { players, rounds, ...counts };
  const localSummary = PkTrainingReport.compose(summary);
  const rxReport = PkTrainingReport.buildRxReport({ summary, localSummary, videoTitle: '双人开合跳' });
  await trainingHistory.saveFromPkSummary({ localSummary, rxReport, scorePercent, videoTitle: '双人开合跳' });
}

/** What the recorder makes of somebody who swings their arms and tires a little. */
function record({ score, seconds }: Sample, start: number) {
  let now = start;
  const recorder = new TrainingAnalysisRecorder({ now: () => now } as Clock, coachingCopy);
  recorder.start();
  for (let second = 0; second < seconds; second++, now += 1000) {
    const at = (share: number) => clamp(score * share + 0.06 * Math.sin(second / 9) - 0.04 * (second / seconds));
    const difference = 40 * (1 - at(1)) * Math.sin(second / 5);
    const userStill = score < 0.3 && second % 5 > 0;
    recorder.record({
      result: {
        similarityScore: at(1),
        bestFrameSimilarity: at(1.05),
        positionalSimilarity: at(0.98),
        angularSimilarity: at(0.9),
        rhythmSimilarity: at(1.02),
        usesRhythmSimilarity: true,
        isMirrored: false,
        jointAnglesDifference: { leftShoulder: difference - 18, rightShoulder: difference, leftKnee: difference / 3 },
        suggestions: [],
        urgentRealtimeHint: false,
      },
      userPose: standing(0.5 + 0.35 * Math.sin(second), now),
      referencePoses: [{ ...standing(0.8, now), videoTimeMs: second * 1000 }],
      videoTimeMs: second * 1000,
      targetMotion: 0.02,
      userMotion: userStill ? 0 : 0.02 - (0.005 * second) / seconds,
      userStill,
      mayAdvise: true,
    });
  }
  return recorder.finish()!;
}

/** Somebody who raises both arms, from 0 to 1. */
function standing(raised: number, timestamp: number): PoseData {
  const hand = 0.55 - 0.35 * raised;
  const places: [PoseLandmarkType, x: number, y: number][] = [
    ['nose', 0.5, 0.16],
    ['leftShoulder', 0.58, 0.28],
    ['rightShoulder', 0.42, 0.28],
    ['leftElbow', 0.7, (0.3 + hand) / 2],
    ['rightElbow', 0.3, (0.3 + hand) / 2],
    ['leftWrist', 0.8, hand],
    ['rightWrist', 0.2, hand],
    ['leftHip', 0.55, 0.54],
    ['rightHip', 0.45, 0.54],
    ['leftKnee', 0.57, 0.73],
    ['rightKnee', 0.43, 0.73],
    ['leftAnkle', 0.57, 0.92],
    ['rightAnkle', 0.43, 0.92],
  ];
  const landmarks = places.map(([type, x, y]) => ({ type, x: x * 480, y: y * 640, z: 0, visibility: 1 }));
  return { landmarks, score: 1, timestamp, imageSize: { width: 480, height: 640 }, isMirrored: false };
}
