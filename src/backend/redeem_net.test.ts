import { expect, test } from 'vitest';
import { RedeemNet } from './redeem_net';
import type { RestClient } from './rest_client';

/** A classroom whose backend answers everything with one body. */
const answering = (data: unknown) => new RedeemNet({ send: async () => ({ ok: true, data }) } as unknown as RestClient);

test.each<[body: unknown, plans: unknown]>([
  [{ code: 200, data: [{ id: 3 }] }, [3]],
  [{ code: 0 }, []],
  [{ code: 0, data: [1, { id: 3 }, 'x', { id: 'broken' }] }, [3]],
  [{ code: 500, msg: null }, '请求失败'],
  [{ code: 500, msg: 12 }, '12'],
  [{ code: '0', data: [] }, '请求失败'],
  ['<html>', '请求失败'],
])('%j reads as the plans %j', async (body, expected) => {
  const reply = await answering(body).plans();
  expect(reply.ok ? reply.data.map(({ id }) => id) : reply.message).toEqual(expected);
});

test.each([
  [{ code: 0, data: { favorited: 1 } }, true],
  [{ code: 0, data: { favorited: '1' } }, false],
  [{ code: 0 }, false],
  [{ code: 200, data: { favorited: 1 } }, '收藏失败'],
])('%j says that the course is a favourite: %s', async (body, expected) => {
  const reply = await answering(body).toggleFavorite('KT001');
  expect(reply.ok ? reply.data : reply.message).toBe(expected);
});

test('single records and objects may be missing', async () => {
  const classroom = answering({ code: 0, data: null });
  expect(await classroom.detail('KT001')).toEqual({ ok: true, data: null });
  expect(await classroom.planDetail(1)).toEqual({ ok: true, data: null });
  expect(await classroom.discover()).toEqual({ ok: true, data: { categories: [], intro: null } });
  expect(await classroom.uploadTrainingReport({})).toEqual({ ok: true, data: {} });
});

test('a page in the place of the answer refuses no report: it is sent again later', async () => {
  expect(await answering('<h1>It works!</h1>').uploadTrainingReport({})).toMatchObject({ why: 'unreadable' });
  expect(await answering({ code: 500 }).uploadTrainingReport({})).toMatchObject({ why: 'refused' });
});
