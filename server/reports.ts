import { addDays, localDateTime, localIso } from '../src/platform/local_time.ts';
import { courses } from './catalogue.ts';
import { actions, advice, axes, postures, squatFrame, standFrame, trainings } from './demo/trainings.ts';

/** A training report as the app uploads it, with what the backend adds. */
export interface Report {
  id: number;
  created: string;
  reportUuid: string;
  courseCode: string;
  rxReport?: { kcal?: number; axes?: object[] };
  segments?: object;
  [key: string]: unknown;
}

const at = (now: number, daysAgo: number, hour: number) => new Date(addDays(now, -daysAgo)).setHours(hour, 12, 0, 0);

const near = (score: number, better: number) => Math.min(99, score + better);

/** Some weeks of trainings that end a while ago, and two posture measurements. */
export function demoReports(now: number, days: number): Report[] {
  const weeks = Array.from({ length: Math.floor(days / 14) }, (_, index) => 14 * index);
  const trained = weeks.flatMap((before) =>
    trainings.map(([daysAgo, ...training]) => [daysAgo + before, ...training] as const),
  );
  const lessons = trained.map(([daysAgo, courseCode, lessonIndex, score], index) => {
    const course = courses.find((one) => one.courseCode === courseCode)!;
    const lesson = course.lessons[lessonIndex]!;
    const startedAt = daysAgo === 0 ? now - 95 * 60_000 : at(now, daysAgo, 20 - (index % 3));
    const kcal = Math.round((course.kcal * lesson.durationSec) / course.durationSec);
    const report = rxReport(courseCode, lesson.id, score, kcal);
    return {
      ...times(startedAt, lesson.durationSec),
      courseCode,
      courseTitle: course.title,
      lessonId: lesson.id,
      lessonTitle: lesson.title,
      scorePercent: score,
      localSummary: '整体跟练稳定，深蹲时留意膝盖方向。',
      aiSummary: advice.summary,
      rxReport: report,
      segments: { v: 1, session: session(startedAt, score) },
    };
  });
  const measurements = postures.map(({ daysAgo, leftShoulder, ...posture }) => ({
    ...times(at(now, daysAgo, 9), 60),
    courseCode: 'posture-baseline',
    courseTitle: '体态初测',
    scorePercent: 0,
    rxReport: {
      axes: [{ key: 'symmetry', label: '对称性', score: posture.symmetry }],
      posture: { ...posture, pelvis: '未检测' },
      standFrame: { ...standFrame, p: { ...standFrame.p, leftShoulder } },
      courseCode: 'posture-baseline',
    },
  }));
  return [...lessons, ...measurements, ...unusualReports(now)]
    .toSorted((a, b) => b.startedAt.localeCompare(a.startedAt))
    .map((report, index, all) => ({ ...report, id: all.length - index, reportUuid: `demo-${all.length - index}` }));
}

/** What the app has to cope with: a match of two, one with a damaged score, and a training too short for a radar. */
function unusualReports(now: number) {
  const lesson = { courseCode: 'KT002', courseTitle: '双人挑战', lessonTitle: '双人开合跳' };
  const rounds = [0, 1, 0, 0, 1].map((winnerSlot, index) => {
    return { roundId: index + 1, winnerSlot, winnerLabel: `P${winnerSlot + 1}`, winnerScore: 0.8, margin: 0.1 };
  });
  const match = (hour: number, scorePercent: unknown) => ({
    ...times(at(now, 6, hour), 180),
    ...lesson,
    scorePercent: 84,
    localSummary: 'P1 领先 3 轮，P2 紧追不放，下次再战！',
    rxReport: {
      reportType: 'pk_recap',
      mode: 'pk',
      players: [
        { slot: 0, label: 'P1', scorePercent, roundWins: 3, inFrame: true },
        { slot: 1, label: 'P2', scorePercent: 79, roundWins: 2, inFrame: true },
      ],
      roundHighlights: rounds,
    },
  });
  const short = { ...times(at(now, 6, 18), 25), ...lesson, lessonTitle: '开合跳', scorePercent: 61 };
  return [match(21, 84), match(20, 'many'), { ...short, localSummary: '时间太短，下次多练一会儿。', rxReport: {} }];
}

function times(startedAt: number, durationSec: number) {
  const endedAt = localDateTime(startedAt + durationSec * 1000);
  return { startedAt: localDateTime(startedAt), endedAt, created: endedAt, durationSec };
}

function rxReport(courseCode: string, lessonId: number, score: number, kcal: number) {
  return {
    schema: 'Tarvex_rx_v1',
    source: 'ai+local',
    kbBacked: true,
    prescriptionPending: false,
    headline: '跟练姿态小结',
    badge: '跟练姿态分析',
    scorePercent: score,
    riskLevel: score < 75 ? 'medium' : 'low',
    ...advice,
    axes: axes.map(({ better, ...axis }) => ({ ...axis, score: near(score, better) })),
    worstFrame: {
      tMs: 34_400,
      score: score - 24,
      user: { ...squatFrame, p: { ...squatFrame.p, leftKnee: [0.53, 0.765] } },
      demo: squatFrame,
      joint: 'leftKnee',
      diff: 21,
    },
    kcal,
    matchPercent: near(score, 2),
    courseCode,
    lessonId,
    actionGroups: actions.map(({ better, ...action }, index) => ({
      setNo: index + 1,
      ...action,
      score: near(score, better),
      problem: better <= -8,
    })),
  };
}

/** The numbers behind the score, as the history screens draw them */
function session(startedAt: number, score: number) {
  const averages = (percent: number) => ({
    averageScore: percent / 100,
    averageBestFrame: near(percent, 2) / 100,
    averagePosition: near(percent, 3) / 100,
    averageAngle: near(percent, -3) / 100,
    averageRhythm: near(percent, 4) / 100,
    activeRatio: 0.94,
  });
  const segments = actions.map(({ name, startMs, endMs, better }, index) => ({
    index,
    startedAt: localIso(startedAt + startMs),
    endedAt: localIso(startedAt + endMs),
    startVideoMs: startMs,
    endVideoMs: endMs,
    scorePercent: near(score, better),
    ...averages(near(score, better)),
    advice: better < 0 ? `${name}：放慢下蹲，膝盖对准脚尖。` : `${name}：保持节奏。`,
  }));
  return {
    ...averages(score),
    averageUserMotion: 0.04,
    segments,
    scoreCurve: segments.map(({ index, scorePercent, startVideoMs, endVideoMs }) => ({
      index,
      scorePercent,
      startVideoMs,
      endVideoMs,
    })),
  };
}
