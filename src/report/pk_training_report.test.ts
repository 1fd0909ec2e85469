import { afterEach, expect, test, vi } from 'vitest';
import { locale } from '../l10n/translate';
import { type PkSessionSummary, slotColor } from '../pose/record/pk_session_summary';
import * as PkTrainingReport from './pk_training_report';

afterEach(() => void (locale.value = 'zh-CN'));

/** Each player as wins, score and whether they were in view at the end. */
function match(...players: [wins: number, score: number, inFrame?: boolean][]): PkSessionSummary {
  const totalRounds = players.reduce((sum, [wins]) => sum + wins, 0);
  return {
    players: players.map(([roundWins, score, inFrame = true], slot) => {
      return { slot, label: `P${slot + 1}`, color: slotColor(slot), score, roundWins, inFrame };
    }),
    rounds: totalRounds
      ? [{ roundId: 1, winnerSlot: 1, winnerLabel: 'P2', winnerScore: 0.875, margin: 0.125, targetTimeMs: 8000 }]
      : [],
    totalRounds,
    overallScorePercent: 80,
    playerCount: players.length,
  };
}

test('the recap names the champion and ranks the players', () => {
  const summary = match([3, 0.8], [4, 0.75], [0, 0, false], [1, 0, false]);
  expect(PkTrainingReport.compose(summary).split('\n')).toEqual([
    'P2 夺得本场 PK 冠军，拿下 4 轮领先！',
    '共完成 8 轮动作比对。',
    '最终排名',
    '第1名 P2 · 综合75分 · 4轮领先',
    '第2名 P1 · 综合80分 · 3轮领先',
    '第3名 P4 · 综合0分 · 1轮领先',
    '比分咬得很紧，下次一鼓作气反超！',
  ]);
  expect(PkTrainingReport.scoreBreakdownLines(summary)).toEqual(['P1 80分', 'P2 75分']);

  locale.value = 'en';
  expect(PkTrainingReport.compose(match([0, 0.5], [0, 0.4, false])).split('\n')).toEqual([
    'P1 wins the PK crown with 0 round leads!',
    'Final ranking',
    '#1 P1 · 50 pts · 0 round wins',
    '#2 P2 · 40 pts · 0 round wins',
    'Well matched — a few more rounds will settle it!',
  ]);
});

test.each([
  [match([4, 0.9], [2, 0.8]), '统治级表现，全场碾压！'],
  [match([2, 0.9], [0, 0.8]), '旗鼓相当，多练几局谁更强！'],
  [match([4, 0.9], [3, 0.8, false]), '统治级表现，全场碾压！'],
  [match([0, 0], [0, 0]), '本场 PK 数据不足，下次站进镜头再战！'],
  [match([44, 0.93], [0, 0, false]), '本场 PK 数据不足，下次站进镜头再战！'],
  [match(), '本场 PK 数据不足，下次站进镜头再战！'],
])('the last line fits the match', (summary, expected) => {
  expect(PkTrainingReport.compose(summary).split('\n').at(-1)).toBe(expected);
});

test.each([
  [match([2, 0.724], [2, 0.716]), '平分秋色'],
  [match([2, 0.726], [2, 0.716]), 'P1 夺得本场 PK 冠军，拿下 2 轮领先！'],
])('nobody is crowned in a draw', (summary, expected) => {
  expect(PkTrainingReport.compose(summary).split('\n')[0]).toBe(expected);
});

test('a match can be read back from its report', () => {
  const summary = match([3, 0.8], [4, 0.75, false]);
  const rx = PkTrainingReport.buildRxReport({ summary, localSummary: '复盘', videoTitle: ' 热身 ' });
  expect(rx).toMatchObject({ schema: 'Tarvex_pk_v1', source: 'local', summary: '复盘', videoTitle: '热身' });
  expect(rx.pkSession).toMatchObject({
    ranking: [{ rank: 1, slot: 1, label: 'P2', scorePercent: 75, roundWins: 4, inFrame: false }, { rank: 2 }],
    roundHighlights: [{ round: 1, winnerScorePercent: 88, marginPercent: 13, targetTimeMs: 8000 }],
  });
  expect(PkTrainingReport.summaryFromRx(JSON.parse(JSON.stringify(rx)))).toEqual(summary);

  const old = { players: [{}, null, {}], roundHighlights: [{}, 'x', {}, {}], overallScorePercent: 140 };
  expect(PkTrainingReport.summaryFromRx(old)).toMatchObject({
    totalRounds: 3,
    overallScorePercent: 100,
    playerCount: 2,
    players: [{ slot: 0 }, { slot: 2, color: slotColor(2) }],
  });

  vi.spyOn(console, 'error').mockReturnValue();
  expect(PkTrainingReport.summaryFromRx({ ...rx, players: [{ scorePercent: '80' }] })).toBeUndefined();
});

test('the AI is asked in the language of its readers', () => {
  const answer = { prefersEnglish: true, localeTag: 'en-GB', systemLocale: 'de-DE' };
  const { context } = PkTrainingReport.question(
    { summary: match([1, 1]), localSummary: ' ', videoTitle: 'Warm-up' },
    answer,
  );
  expect(Object.keys(context)).toEqual([
    ...['language', 'locale', 'output_language', 'system_locale', 'dataMode', 'outputSchema', 'reportType'],
    ...['pkSession', 'videoTitle', 'reportRules'],
  ]);
  expect(context).toMatchObject({ language: 'en', output_language: 'en-GB', system_locale: 'de-DE' });
});

const rx = PkTrainingReport.buildRxReport({ summary: match([1, 1]), localSummary: '复盘', videoTitle: '' });

test.each([
  [
    'a whole recap',
    '{"speakSummary":"快！","summary":" 很快。","pkRecap":"闪电","headline":"x"}',
    { summary: '很快。', speak: '快！', source: 'ai+local', pkRecap: '闪电' },
  ],
  [
    'only a summary, in a fence',
    '好的：```json\n{"summary":"很快。"}\n```',
    { summary: '很快。', speak: '很快。', source: 'ai+local' },
  ],
  ['only the spoken part', '{"speakSummary":"快！"}', { summary: '复盘', speak: '快！', source: 'ai+local' }],
  ['plain words', '很快，\n\n  真的。', { summary: '很快， 真的。', speak: '很快， 真的。', source: 'ai_text' }],
])('a reply is merged: %s', (_, reply, { summary, speak, ...report }) => {
  const result = PkTrainingReport.resolveAiResult(reply, rx);
  expect(result).toMatchObject({ summary, speak, report: { ...report, summary, speakSummary: speak } });
  expect(result.report).toMatchObject({ localSummary: '复盘', players: rx.players });
  expect(PkTrainingReport.displaySpeakText(result.report)).toBe(speak);
});

test.each(['', '```json\n```', '{"summary":"很', '{"summary":{"text":1},"speakSummary":null}', '{}'])(
  'a reply that nobody should read changes nothing: %s',
  (reply) => {
    expect(PkTrainingReport.resolveAiResult(reply, rx)).toEqual({ summary: '', report: rx, speak: '复盘' });
  },
);
