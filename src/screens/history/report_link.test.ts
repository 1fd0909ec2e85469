import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import * as z from 'zod/mini';
import type { RedeemNet } from '../../backend/redeem_net';
import { rxTrainingReportItem } from '../../backend/redeem_reports';
import type { Reply } from '../../backend/reply';
import { FakeClock } from '../../platform/fake/clock';
import { finishedSession } from './finished_session.fixture';
import { ReportLink } from './report_link';

const offline = { ok: false, why: 'offline', message: 'offline', code: -1 } as const;
const never = new Promise<never>(() => {});

const detail = { ...finishedSession, rxReport: { courseCode: 'KT001', reportUuid: 'mine' } };

const report = (id: number, reportUuid: string, scorePercent = 80) =>
  z.parse(rxTrainingReportItem, { id, reportUuid, courseCode: 'KT001', scorePercent, durationSec: 600 });

type Given = {
  cloudId?: number;
  reports?: Promise<never> | ReturnType<typeof report>[] | undefined;
  ticket?: Promise<never> | Record<string, unknown> | undefined;
};

function open({ cloudId, reports, ticket = { path: 'h5/report?ticket=x' } }: Given) {
  const clock = new FakeClock();
  const answer = async <T>(data: T | Promise<never> | undefined): Promise<Reply<T>> =>
    data === undefined ? offline : { ok: true, data: await data };
  const net = {
    createReportClaimTicket: vi.fn<RedeemNet['createReportClaimTicket']>(() => answer(ticket)),
  };
  const load = vi.fn(() => answer(reports));
  const settlement = { detail: signal(detail), cloudId: signal(cloudId) };
  const link = new ReportLink(settlement, { load }, net, 'https://api.example.com/fit/', clock);
  return { clock, net, load, link };
}

test.each([
  ['the one that is known', { cloudId: 42 }, 42],
  ['found by its own id', { reports: [report(1, 'other'), report(2, 'mine', 10)] }, 2],
  ['or else by score and length', { reports: [report(1, 'other', 79), report(0, 'other'), report(3, 'other')] }, 3],
])('the report of the classroom: %s', async (_, given, id) => {
  const { link, net, load } = open(given);
  await link.claim();
  await link.claim();
  expect(net.createReportClaimTicket.mock.calls).toEqual([[id], [id]]);
  expect(load).toHaveBeenCalledTimes('reports' in given ? 1 : 0);
});

test.each([
  [{ path: 'https://h5.example.com/r?ticket=a b' }, 'https://h5.example.com/r?ticket=a b'],
  [{ path: '/h5/report?ticket=x', ticket: 'y' }, 'https://api.example.com/fit/h5/report?ticket=x'],
  [{ path: '', ticket: 'a+b' }, 'https://api.example.com/fit/h5/report?ticket=a+b'],
])('the link out of %o', async (ticket, link) => {
  expect(await open({ cloudId: 1, ticket }).link.claim()).toEqual({ link });
});

test.each([
  ['reportLinkNotUploaded', { reports: [report(1, 'other', 10)] }],
  ['reportLinkNotUploaded', { reports: undefined }],
  ['reportLinkNotUploaded', { reports: never }],
  ['reportLinkFailed', { cloudId: 1, ticket: never }],
  ['reportLinkMissing', { cloudId: 1, ticket: {} }],
])('without one people hear why: %s', async (problem, given) => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { link, clock } = open(given);
  const claimed = link.claim();
  await clock.advance(8000);
  expect(await claimed).toEqual({ problem });
  expect(clock.pending).toBe(0);
});

test('the ticket opens the report without a login, so it is logged nowhere', async () => {
  const logs = (['debug', 'error', 'log'] as const).map((level) => vi.spyOn(console, level).mockReturnValue());
  await open({ cloudId: 1, ticket: { ticket: 'secret' } }).link.claim();
  const printed = JSON.stringify(logs.map((log) => log.mock.calls));
  expect(printed).toContain('h5/report?ticket=');
  expect(printed).not.toContain('secret');
});
