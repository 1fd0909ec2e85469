import { expect, test } from 'vitest';
import type { JsonMap } from '../../platform/json_fields';
import { trainingAnalysisReport, trainingAnalysisSegment } from './training_analysis';
import { goodSample } from './training_sample.fixture';
import { sessionFromRedeemCloud } from './training_session_cloud';
import { sessionFromJson, sessionToJson } from './training_session_json';
import { changeSession, sessionFromPkSummary, sessionFromReport } from './training_session_record';
import { displayAdvice, displaySummary, hasComparableData, toListItem } from './training_session_view';

const start = new Date(2025, 2, 1, 9, 30).getTime();
const times = { startedAt: start, endedAt: start + 3999 };
const sample = {
  ...goodSample,
  timestamp: start,
  similarityScore: 0.734,
  positionalSimilarity: 0.7,
  angularSimilarity: 0.6,
  rhythmSimilarity: 0.5,
  usesRhythmSimilarity: true,
};
const segment = (startVideoMs: number) =>
  trainingAnalysisSegment({
    ...times,
    startVideoMs,
    endVideoMs: startVideoMs + 8000,
    samples: [sample],
    jointSums: [],
    suggestions: [],
    advice: '慢',
  });
const report = (endedAt = times.endedAt) =>
  trainingAnalysisReport({
    startedAt: start,
    endedAt,
    samples: [sample],
    segments: [segment(0), segment(8000)],
    summary: '',
  });
const origin = { id: 'a', localSummary: ' 不错 ', videoTitle: '热身' };

test('a session goes into the history and comes back the same', () => {
  const detail = sessionFromReport({
    ...origin,
    report: report(),
    aiSummary: '继续',
    rxReport: { kcal: 12 },
    segmentAiAdvice: new Map([[8000, '再低一点']]),
  });
  expect(detail).toMatchObject({ durationSec: 3, scorePercent: 73, averageAngle: 0.6, localSummary: '不错' });
  expect(detail.segments.map(displayAdvice)).toEqual(['慢', '再低一点']);
  expect(detail.scoreCurve[1]).toEqual({ index: 1, scorePercent: 73, startVideoMs: 8000, endVideoMs: 16000 });

  const json = sessionToJson(detail);
  expect(json).toMatchObject({ startedAt: '2025-03-01T09:30:00.000', localSummary: '不错', summary: '不错' });
  expect(Object.keys(json)).not.toContain('videoUrl');
  expect(sessionFromJson(JSON.parse(JSON.stringify(json)))).toEqual(detail);
});

test.each([
  [start - 1000, 0],
  [start + 200_000_000, 86_400],
])('a clock that was moved gives no absurd duration', (endedAt, durationSec) => {
  expect(sessionFromReport({ ...origin, report: report(endedAt) }).durationSec).toBe(durationSec);
});

test('a stored record of any shape is read; only a number that is none refuses it', () => {
  expect(sessionFromJson({})).toEqual({
    id: '',
    videoTitle: '',
    startedAt: 0,
    endedAt: 0,
    durationSec: 0,
    averageScore: 0,
    scorePercent: 0,
    averageBestFrame: 0,
    averagePosition: 0,
    averageAngle: 0,
    averageRhythm: 0,
    averageUserMotion: 0,
    activeRatio: 0,
    localSummary: '',
    segments: [],
    scoreCurve: [],
  });
  expect(
    sessionFromJson({
      id: 7,
      startedAt: 'garbage',
      averageScore: 0.734,
      summary: '旧的总结',
      rxReport: [],
      segments: ['x', { averageScore: 0.5 }],
    }),
  ).toMatchObject({
    id: '7',
    startedAt: 0,
    scorePercent: 73,
    localSummary: '旧的总结',
    segments: [{ scorePercent: 50 }],
  });
  expect(() => sessionFromJson({ durationSec: '12' })).toThrow(TypeError);
  expect(() => sessionFromJson({ segments: [{ startVideoMs: '0' }] })).toThrow(TypeError);
});

test('what this version cannot read of a report is stored again as it came', () => {
  const rxReport: JsonMap = { fromLater: { a: [1] }, kcal: '12', diagnosis: null, axes: 'x' };
  const detail = sessionFromJson({ rxReport });
  const changed = changeSession(detail, { rxReport: { ...detail.rxReport, cloudId: 7 } });
  expect(JSON.stringify(sessionToJson(changed).rxReport)).toBe(JSON.stringify({ ...rxReport, cloudId: 7 }));
});

test("a new report keeps the old one's settlement and its place on the server", () => {
  const old = { axes: [1], kcal: 9, cloudId: 42, reportUuid: 'u', headline: '旧' };
  const detail = sessionFromReport({ ...origin, report: report(), rxReport: old });
  const changed = changeSession(detail, {
    rxReport: { axes: [2], summary: '新' },
    aiSummary: undefined,
    scorePercent: 80,
  });
  expect(changed).toEqual({
    ...detail,
    scorePercent: 80,
    rxReport: { axes: [2], summary: '新', kcal: 9, cloudId: 42, reportUuid: 'u' },
  });
  expect(changeSession(detail, { snapshotPath: 'a.jpg' }).rxReport).toBe(old);
});

test.each([
  ["the AI's own", ' 好 ', { source: 'ai', summary: '报告' }, '好'],
  ["the AI's in the report", ' ', { source: 'ai+local', summary: ' ', speakSummary: ' 报告 ' }, '报告'],
  ['the local one', undefined, { source: 'local', summary: '报告' }, '不错'],
])('the summary shown is %s', (_, aiSummary, rxReport, expected) => {
  expect(displaySummary(sessionFromReport({ ...origin, report: report(), aiSummary, rxReport }))).toBe(expected);
});

test('the list shows the start of a long summary, and the rounds of a match', () => {
  const match = { ...origin, scorePercent: 120, report: report(start + 61_000), now: start + 62_000 };
  const detail = sessionFromPkSummary({
    ...match,
    localSummary: '赢'.repeat(49),
    rxReport: { mode: 'pk', totalRounds: 6 },
  });
  expect(detail).toMatchObject({ scorePercent: 100, averageScore: 1, durationSec: 61, segments: [] });
  expect(toListItem(detail)).toEqual({
    id: 'a',
    videoTitle: '热身',
    startedAt: start,
    endedAt: start + 61_000,
    durationSec: 61,
    scorePercent: 100,
    segmentCount: 6,
    summaryPreview: `${'赢'.repeat(48)}…`,
    hasLocalSummary: true,
    hasAiSummary: false,
    reportType: 'pk_recap',
  });
  expect(toListItem(sessionFromReport({ ...origin, report: report() }))).toMatchObject({
    segmentCount: 2,
    summaryPreview: '不错',
    reportType: 'follow_along',
  });
});

const cloud = { id: 5, videoTitle: '云端', scorePercent: 88, durationSec: 60, localSummary: '' };
const segments = [{ index: 0, averageScore: 0.5, startVideoMs: 0, endVideoMs: 8000 }];

test('a report of the server takes the whole record that was uploaded with it', () => {
  const stored = sessionToJson(sessionFromReport({ ...origin, report: report(), rxReport: { kcal: 3 } }));
  const fromCloud = sessionFromRedeemCloud({
    ...cloud,
    endedAt: '2025-03-02 10:00:00',
    rxReportJson: '{"kcal":4}',
    segmentsJson: JSON.stringify({ v: 1, session: stored }),
  });
  expect(fromCloud).toEqual({
    ...sessionFromJson(stored),
    id: 'rx-5',
    videoTitle: '云端',
    scorePercent: 88,
    durationSec: 60,
    endedAt: new Date(2025, 2, 2, 10).getTime(),
    rxReport: { kcal: 4 },
  });
  expect(fromCloud.segments).toHaveLength(2);
});

test.each([
  ['a list of segments', JSON.stringify(segments), 1],
  ['a malformed number in a segment', JSON.stringify([{ ...segments[0], endVideoMs: '8 s' }]), 0],
  ['a malformed number in the record', JSON.stringify({ session: { averageRhythm: 'high', segments } }), 0],
  ['broken JSON', '{"session": {', 0],
  ['another kind of object', '{"a": 1}', 0],
  ['nothing', null, 0],
])("with %s the server's own figures stand", (_, segmentsJson, count) => {
  const detail = sessionFromRedeemCloud({
    ...cloud,
    startedAt: '2025-03-01 09:30:00',
    rxReportJson: '[1',
    segmentsJson,
  });
  expect(detail).toMatchObject({ id: 'rx-5', scorePercent: 88, averageScore: 0.88, averageAngle: 0, durationSec: 60 });
  expect([detail.startedAt, detail.endedAt, detail.rxReport]).toEqual([start, start, undefined]);
  expect([detail.segments.length, detail.scoreCurve.length]).toEqual([count, count]);
  expect(hasComparableData(detail)).toBe(true);
});
