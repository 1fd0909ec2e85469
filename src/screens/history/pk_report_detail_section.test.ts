import { toChildArray, type VNode } from 'preact';
import { expect, test } from 'vitest';
import { finishedSession } from './finished_session.fixture';
import { PkReportDetailSection } from './pk_report_detail_section';

test.each([
  ['beside that of the phone', 'P2 赢得漂亮', ['P2 赢得漂亮', '复盘']],
  ['not if the AI only spoke, and the summary is still that of the phone', '复盘', ['复盘']],
])('the AI’s summary of a match is shown %s', (_, summary, expected) => {
  const rxReport = { mode: 'pk', source: 'ai+local', summary };
  const section = PkReportDetailSection({ detail: { ...finishedSession, localSummary: '复盘', rxReport } });
  const cards = toChildArray(section!.props.children) as VNode<{ text?: string }>[];
  expect(cards.flatMap(({ props }) => props.text ?? [])).toEqual(expected);
});

test.each([
  [true, false],
  [false, true],
])('somebody was away most of the time: %s, players are ranked: %s', (wasAway, isRanked) => {
  const players = [
    { slot: 0, scorePercent: 90, roundWins: 5, inFrame: true },
    { slot: 1, scorePercent: 80, roundWins: 0, inFrame: false, wasAway },
  ];
  const section = PkReportDetailSection({
    detail: { ...finishedSession, rxReport: { mode: 'pk', players, overallScorePercent: 85 } },
  });
  const cards = toChildArray(section!.props.children) as VNode[];
  expect(cards.some(({ type }) => type instanceof Function && type.name === 'RankingCard')).toBe(isRanked);
});
