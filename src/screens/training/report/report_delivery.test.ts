import { signal } from '@preact/signals';
import { beforeEach, expect, test, vi } from 'vitest';
import { FakeClock } from '../../../platform/fake/clock';
import { answerLanguage, type AskAi } from '../../../voice/ai_question';
import { CoachPanel } from '../coach_panel';
import { readLesson } from '../lesson';
import type { Phase } from '../phase';
import { phoneAndClassroom, training, twoPlayers } from './finished_training.fixture';
import { ReportDelivery } from './report_delivery';
import type { SessionArchive } from './session_archive';
import { reportOf } from './session_report';

vi.mock('../../../ui/toast', () => ({ showToast: vi.fn() }));

const aiReply = JSON.stringify({ summary: '膝盖再稳一点', speakSummary: '做得好。**加油**' });
const lesson = { title: '全身热身' };
let clock: FakeClock;
let phone: Awaited<ReturnType<typeof phoneAndClassroom>>;
let panel: CoachPanel;
let delivery: ReportDelivery;
let archive: SessionArchive;
let ask: AskAi | undefined;
let answer: (reply?: string) => void;
const phase = signal<Phase>('ended');
const push = vi.fn(async () => undefined);
const said: string[] = [];

beforeEach(async () => {
  said.length = 0;
  push.mockClear();
  clock = new FakeClock();
  phone = await phoneAndClassroom(clock);
  panel = new CoachPanel();
  phase.value = 'ended';
  ask = () => new Promise((resolve) => (answer = resolve));
  const speech = {
    currentKind: undefined,
    stop: () => {},
    speakAwaitingCompletion: async ({ text }: { text: string }) => {
      await clock.advance(0); // Speaking takes a while.
      return said.push(text) > 0;
    },
  };
  delivery = new ReportDelivery({
    askAi: () => ask,
    answerLanguage: () => answerLanguage('zh'),
    panel,
    speech,
    navigator: { push },
    phase,
    clock,
  });
  archive = phone.newArchive(lesson);
  await archive.keep(training);
});

const stored = () => phone.history.getDetail(archive.id.value!)!;
const shown = () => [panel.text.value?.text, panel.text.value?.isLoading];

test('the AI’s answer is stored, shown, spoken, and the report opened once', async () => {
  const delivered = delivery.deliver(archive);
  expect(panel.text.value).toMatchObject({ kind: 'report', isLoading: true, scorePercent: 80 });
  answer(aiReply);
  await delivered;
  expect([shown(), said]).toEqual([['做得好。加油', false], ['做得好。加油。']]);
  expect([stored().aiSummary, push.mock.calls]).toEqual([
    '膝盖再稳一点',
    [['/training_settlement', { id: stored().id }]],
  ]);
  expect(clock.pending).toBe(0);
});

test.each([
  ['a guest', () => (ask = undefined)],
  ['nobody answers', () => (ask = async () => undefined)],
  ['asking fails', () => (ask = () => Promise.reject(new Error('no connection')))],
])('%s: the phone’s own report, complete', async (_, prepare) => {
  prepare();
  await delivery.deliver(archive);
  expect([shown(), said.length, push.mock.calls.length]).toEqual([[archive.report!.speak, false], 1, 1]);
  expect(stored()).toMatchObject({ aiSummary: undefined, rxReport: { prescriptionPending: false } });
  expect(stored().rxReport!.diagnosis).not.toEqual([]);
});

test.each([
  ['no reply', undefined, []],
  ['a summary', aiReply, []],
  ['plain words', '膝盖再稳一点', [{ name: '手臂角度偏差' }]],
])('of a course that it knows nothing of, the phone diagnoses nobody by itself: %s', (_, reply, diagnosis) => {
  const report = reportOf(training, readLesson(lesson), undefined)!;
  expect(report.rxReport).toMatchObject({ prescriptionPending: true, diagnosis: [] });
  expect(report.merge(reply, undefined).rxReport).toMatchObject({ prescriptionPending: false, diagnosis });
});

test('an answer after 45 s is shown and stored, but not spoken', async () => {
  const delivered = delivery.deliver(archive);
  await clock.advance(45_000);
  await delivered;
  expect(shown()).toEqual([archive.report!.speak, false]);
  answer(aiReply);
  await vi.waitUntil(() => stored().aiSummary);
  await vi.waitUntil(() => shown()[0] === '做得好。加油');
  expect([said.length, push.mock.calls.length]).toEqual([1, 1]);
});

test.each([
  ['the next start', () => (phase.value = 'scanning')],
  ['leaving', () => delivery.onClose()],
])('%s ends it, and the answer still reaches its session', async (_, end) => {
  const delivered = delivery.deliver(archive);
  end();
  await delivered;
  panel.text.value = undefined;
  answer(aiReply);
  await vi.waitUntil(() => stored().aiSummary);
  expect([panel.text.value, said, push.mock.calls, clock.pending]).toEqual([undefined, [], [], 0]);
});

test('taps during the wait for the classroom open one report, and none after the next start', async () => {
  const ofCourse = phone.newArchive();
  await ofCourse.keep(training);
  const taps = [delivery.open(ofCourse), delivery.open(ofCourse)];
  expect(delivery.isOpening.value).toBe(true);
  await clock.advance(8000);
  await Promise.all(taps);
  expect(push).toHaveBeenCalledOnce();

  const late = delivery.open(ofCourse);
  phase.value = 'scanning';
  await clock.advance(8000);
  await late;
  expect(push).toHaveBeenCalledOnce();
});

test('of a match in which one player was never seen, the AI makes no winner', async () => {
  const [seen, other] = twoPlayers.match.players;
  const unseen = { ...other!, score: 0, roundWins: 0, inFrame: false };
  const match = phone.newArchive(lesson);
  await match.keep({ ...twoPlayers, match: { ...twoPlayers.match, players: [seen!, unseen] } });
  await delivery.deliver(match);
  expect(said).toEqual(['本场 PK 数据不足，下次站进镜头再战。']);
});

test('a match is told with a line for each player, and more of it is read than heard', async () => {
  const match = phone.newArchive(lesson);
  await match.keep(twoPlayers);
  const delivered = delivery.deliver(match);
  answer(aiReply);
  await delivered;
  const scores = { scorePercent: 67, scoreLines: ['P1 62分', 'P2 71分'] };
  expect(panel.text.value).toMatchObject({ text: '膝盖再稳一点', ...scores });
  expect(said).toEqual(['做得好。加油。']);
});

test.each<[string, boolean, (match: SessionArchive) => unknown]>([
  ['the AI is out of reach', false, (match) => ((ask = async () => undefined), delivery.deliver(match))],
  ['the page is left before it is asked', false, (match) => match.letGo()],
  ['it takes too long', true, (match) => (void delivery.deliver(match), clock.advance(45_000))],
  ['the page is left meanwhile', true, (match) => (void delivery.deliver(match), delivery.onClose())],
  ['what is unsent is tried meanwhile', true, (match) => (void delivery.deliver(match), phone.reports.sendUnsent())],
])('a match is sent without the AI, and again if it answers late: %s', async (_, answersLate, happen) => {
  const match = phone.newArchive();
  await match.keep(twoPlayers);
  expect(phone.uploads).toEqual([]);
  void happen(match);
  const first = await vi.waitUntil(() => phone.uploads[0]);
  expect(first!.body).toMatchObject({ aiSummary: null, scorePercent: 67, rxReport: { mode: 'pk' } });
  first!.answer({ ok: true, data: { id: 7 } });
  await vi.waitUntil(() => phone.history.getDetail(match.id.value!)!.rxReport!.cloudId === 7);
  expect(phone.uploads).toHaveLength(1);
  if (!answersLate) return;

  answer(aiReply);
  const second = await vi.waitUntil(() => phone.uploads[1]);
  expect(second!.body).toMatchObject({ aiSummary: '膝盖再稳一点', reportUuid: first!.body.reportUuid });
});

test.each([
  ['a long text ends after a sentence', `${'很稳。'.repeat(50)}${'再来'.repeat(200)}`, '很稳。'.repeat(50)],
  ['or is cut', `好。${'再来'.repeat(200)}`, `好。${'再来'.repeat(159)}…`],
])('%s', async (_, speakSummary, expected) => {
  ask = async () => JSON.stringify({ summary: speakSummary, speakSummary });
  await delivery.deliver(archive);
  expect(shown()).toEqual([expected, false]);
});
