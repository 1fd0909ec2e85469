import { afterEach, expect, test, vi } from 'vitest';
import { webSoftApNetwork } from './softap_network';

afterEach(() => vi.unstubAllGlobals());

test.each<[string, () => Promise<unknown>, unknown]>([
  ['an answer', async () => new Response('[]', { status: 500 }), { statusCode: 500, body: '[]' }],
  ['a redirect', async () => ({ type: 'opaqueredirect', status: 0 }), { statusCode: 302, body: '' }],
  ['nobody there', () => Promise.reject(new TypeError('Failed to fetch')), 'no connection'],
])('the bike’s address gives %s', async (_, reply, expected) => {
  const fetched = vi.fn(reply);
  vi.stubGlobal('fetch', fetched);
  const call = { httpMethod: 'POST', path: '/submit', body: '{}' } as const;
  const outcome = await webSoftApNetwork.softApHttp(call).catch((error: Error) => error.message);
  expect(outcome).toEqual(expected);
  expect(fetched.mock.calls[0]).toMatchObject(['http://192.168.4.1/submit', { method: 'POST', body: '{}' }]);
});
