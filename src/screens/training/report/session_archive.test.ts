import { beforeEach, expect, test, vi } from 'vitest';
import { connectionFailure, serverFailure } from '../../../backend/reply';
import { FakeClock } from '../../../platform/fake/clock';
import { showToast } from '../../../ui/toast';
import { phoneAndClassroom, training, twoPlayers } from './finished_training.fixture';

vi.mock('../../../ui/toast', () => ({ showToast: vi.fn() }));

const aiReply = JSON.stringify({ summary: '膝盖再稳一点', speakSummary: '做得好' });
let clock: FakeClock;
let phone: Awaited<ReturnType<typeof phoneAndClassroom>>;

beforeEach(async () => {
  vi.mocked(showToast).mockClear();
  clock = new FakeClock();
  phone = await phoneAndClassroom(clock);
});

const uploadOf = async (number: number) => vi.waitUntil(() => phone.uploads[number]);

test('a training is stored and sent, and sent again with what the AI wrote, one after the other', async () => {
  const archive = phone.newArchive();
  await archive.keep(training);
  const id = archive.id.value!;
  const first = await uploadOf(0);
  await archive.improve(aiReply);
  expect(phone.uploads).toHaveLength(1);
  first.answer({ ok: true, data: { id: 7 } });

  const second = await uploadOf(1);
  const { rxReport } = phone.history.getDetail(id)!;
  expect(rxReport).toMatchObject({ cloudId: 7, kcal: 31, courseCode: 'KT001', lessonId: 101, summary: '膝盖再稳一点' });
  expect(first.body).toMatchObject({
    aiSummary: null,
    localSummary: training.report.summary,
    scorePercent: 80,
    rxReport: { diagnosis: [{ name: '手臂角度偏差' }] },
  });
  expect(second.body).toMatchObject({
    reportUuid: first.body.reportUuid,
    courseTitle: '居家燃脂入门',
    lessonTitle: '全身热身',
    startedAt: '2026-01-05 08:00:00',
    durationSec: 120,
    aiSummary: '膝盖再稳一点',
    rxReport,
    segments: { v: 1, session: { id, scorePercent: 80 } },
  });
  expect(await archive.place()).toEqual({ id, cloudId: 7 });
  expect(clock.pending).toBe(0);
});

test('a slow upload holds up the report for a while only, and reaches its own session', async () => {
  const [archive, next] = [phone.newArchive(), phone.newArchive()];
  await archive.keep(training);
  const place = archive.place();
  await clock.advance(7999);
  await next.keep(training);
  await clock.advance(1);
  expect(await place).toEqual({ id: archive.id.value });

  (await uploadOf(0)).answer({ ok: true, data: { id: 7 } });
  const cloudIdOf = ({ id }: typeof archive) => phone.history.getDetail(id.value!)!.rxReport!.cloudId;
  await vi.waitUntil(() => cloudIdOf(archive));
  expect([cloudIdOf(archive), cloudIdOf(next)]).toEqual([7, undefined]);
});

test.each([
  ['refused', { ok: false, why: 'refused', message: '', code: 1 }],
  ['without an id', { ok: true, data: {} }],
] as const)('an upload %s costs the session nothing', async (_, reply) => {
  const archive = phone.newArchive();
  await archive.keep(training);
  (await uploadOf(0)).answer(reply);
  expect(await archive.place()).toEqual({ id: archive.id.value });
});

test('a training without a connection reaches the classroom later, as it is by then and under the same name', async () => {
  const archive = phone.newArchive();
  await archive.keep(training);
  const first = await uploadOf(0);
  first.answer(connectionFailure());
  expect(await archive.place()).toEqual({ id: archive.id.value });
  const tellTaken = vi.spyOn(phone.reports, 'onTaken');
  void phone.reports.sendUnsent();
  const second = await uploadOf(1);
  expect(second.body).toEqual(first.body);
  second.answer({ ok: true, data: { id: 7 } });
  await vi.waitUntil(() => phone.history.getDetail(archive.id.value!)!.rxReport!.cloudId === 7);
  await phone.reports.sendUnsent();
  expect([phone.uploads.length, tellTaken.mock.calls.length]).toEqual([2, 1]);
});

test('a training in the middle of which the phone ends the app is kept, and one that goes on is still one', async () => {
  const [ended, other] = [phone.newArchive(), phone.newArchive()];
  await ended.note(training);
  await other.note(training);
  expect([phone.history.listSessions().length, phone.uploads]).toEqual([2, []]);
  await other.keep(training);
  (await uploadOf(0)).answer({ ok: true, data: { id: 7 } });
  expect(await other.place()).toEqual({ id: other.id.value, cloudId: 7 });

  void phone.reports.sendUnsent();
  (await uploadOf(1)).answer({ ok: true, data: { id: 8 } });
  const cloudIds = () => phone.history.listSessions().map(({ id }) => phone.history.getDetail(id)!.rxReport!.cloudId);
  await vi.waitUntil(() => !cloudIds().includes(undefined));
  expect(cloudIds().toSorted()).toEqual([7, 8]);
});

test('a training is kept before its picture is there', async () => {
  void phone.newArchive(undefined, () => new Promise(() => {})).keep(training);
  await vi.waitUntil(() => phone.history.listSessions().length === 1);
  void phone.reports.sendUnsent(); // As the next start does, should the phone end the app now
  await uploadOf(0);
});

test('while there is no connection, only one of those that wait is tried', async () => {
  for (const archive of [phone.newArchive(), phone.newArchive()]) await archive.note(training);
  const tried = phone.reports.sendUnsent();
  (await uploadOf(0)).answer(connectionFailure());
  await tried;
  expect(phone.uploads).toHaveLength(1);
});

test('a training that couldn’t be noted once is still one', async () => {
  const archive = phone.newArchive();
  await archive.note(training);
  vi.spyOn(phone.history, 'saveFromReport').mockResolvedValueOnce(undefined); // The disk is full.
  await archive.note(training);
  await archive.keep(training);
  expect(phone.history.listSessions()).toHaveLength(1);
});

test('a match in the middle of which the phone ends the app is kept and sent, one that goes on waits for the AI', async () => {
  const [ended, other] = [phone.newArchive(), phone.newArchive()];
  await ended.note(twoPlayers);
  void phone.reports.sendUnsent();
  const sent = await uploadOf(0);
  expect(sent.body).toMatchObject({ scorePercent: 67, aiSummary: null, rxReport: { mode: 'pk', kcal: 31 } });
  sent.answer({ ok: true, data: { id: 7 } });

  await other.note(twoPlayers);
  await other.keep(twoPlayers);
  expect([phone.history.listSessions().length, phone.uploads.length]).toEqual([2, 1]);
});

test('a report that people delete before its answer is here doesn’t come back', async () => {
  await phone.newArchive().keep(training);
  const { body, answer } = await uploadOf(0);
  answer(serverFailure(504, '')); // Of a gateway: the classroom has taken it.
  await clock.advance(0);
  await phone.history.deleteReport({ id: 7, reportUuid: String(body.reportUuid) });
  expect(phone.history.listSessions()).toEqual([]);
  await phone.reports.sendUnsent();
  expect(phone.uploads).toHaveLength(1);
});

test('a training that a logout has ended is in the history of whoever trained, and sent for nobody else', async () => {
  const archive = phone.newArchive();
  phone.user.userId = 2;
  await archive.keep(training);
  await archive.improve(aiReply);
  expect(await archive.place()).toEqual({ id: archive.id.value });
  expect([phone.uploads, phone.history.listSessions()]).toEqual([[], []]);
  phone.user.userId = 1;
  expect(phone.history.listSessions()).toHaveLength(1);
});

test('a report that waits for another is not sent for whoever has signed in meanwhile', async () => {
  const [archive, next] = [phone.newArchive(), phone.newArchive()];
  await archive.keep(training);
  const first = await uploadOf(0);
  await next.keep(training);
  phone.user.userId = 2;
  first.answer(connectionFailure());
  expect(await next.place()).toEqual({ id: next.id.value });
  expect(phone.uploads).toHaveLength(1);
});

test('a match stays a match, whatever was measured of one player', async () => {
  const archive = phone.newArchive();
  await archive.keep(twoPlayers);
  await archive.improve('P2 wins by a nose');
  expect(phone.history.getDetail(archive.id.value!)).toMatchObject({
    scorePercent: 67,
    averageScore: 0.67,
    aiSummary: 'P2 wins by a nose',
    rxReport: { reportType: 'pk_recap', source: 'ai_text', kcal: 31 },
  });
});

test('nothing is kept if nobody was scored, and nothing sent of a lesson outside the courses', async () => {
  const nobody = phone.newArchive();
  await nobody.keep({ ...training, match: { ...twoPlayers.match, players: [], totalRounds: 0 } });
  expect([nobody.report, await nobody.place()]).toEqual([undefined, undefined]);

  const archive = phone.newArchive({ title: 'Warm-up' });
  await archive.keep(training);
  expect(await archive.place()).toEqual({ id: archive.id.value });
  expect(phone.uploads).toEqual([]);
});

test('a session that can’t be stored is told of all the same', async () => {
  const archive = phone.newArchive();
  vi.spyOn(phone.history, 'saveFromReport').mockResolvedValue(undefined);
  await archive.keep(training);
  expect(await archive.place()).toBeUndefined();
  expect(showToast).toHaveBeenCalledOnce();
  expect(await archive.improve(aiReply)).toEqual({ speak: '做得好' });
});
