import { expect, test } from 'vitest';
import { FakeClock } from '../platform/fake/clock';
import type { SoftApNetworkChannel } from '../platform/softap_network_channel';
import { SoftApNetworkBinder } from './softap_network_binder';
import { SoftApProvisionClient } from './softap_provision_client';

type Answer = string | { statusCode?: number; body?: string } | Error;

/** What answers at each path, one after the other; the last answer stays. */
function portal(answers: Record<string, Answer | Answer[]>) {
  const clock = new FakeClock();
  const asked: string[] = [];
  const channel = {
    bindSoftApNetwork: async () => void asked.push('bind'),
    softApHttp: async ({ httpMethod, path, body }) => {
      asked.push([httpMethod, path, body].filter((part) => part !== undefined).join(' '));
      const given = answers[path] ?? new Error('connection refused');
      const answer = Array.isArray(given) ? (given.length > 1 ? given.shift()! : given[0]!) : given;
      if (answer instanceof Error) throw answer;
      return typeof answer === 'string' ? { statusCode: 200, body: answer } : answer;
    },
  } as Partial<SoftApNetworkChannel> as SoftApNetworkChannel;
  const client = new SoftApProvisionClient(new SoftApNetworkBinder(channel), clock);
  /** The result, or the failure's text, and how long it took */
  const outcome = async (work: Promise<unknown>) => {
    const start = clock.now();
    let end = 0;
    const settled = work.then(
      (result) => ((end = clock.now()), result),
      (error: Error) => ((end = clock.now()), error.message),
    );
    await clock.advance(60_000);
    return [await settled, end - start];
  };
  return { client, asked, outcome };
}

const login = '<!DOCTYPE html><title>Free Wi-Fi</title>';
const noBike =
  'Bad state: SoftAP /scan got HTML instead of JSON. Confirm phone is on device hotspot and not redirected by captive portal.';

test.each<[string, string, unknown]>([
  [
    'under other names, and the strongest first',
    '{"AP":[{"name":"Far","RSSI":-80.7,"primary":36},{"SSID":"Near","rssi":-40,"auth_mode":0},{"ssid":""},7],"support5g":1}',
    {
      support5g: true,
      aps: [
        { ssid: 'Near', rssi: -40, authmode: 0, channel: 0 },
        { ssid: 'Far', rssi: -80, authmode: 1, channel: 36 },
      ],
    },
  ],
  ['as mere names', '["Home",""]', { support5g: false, aps: [{ ssid: 'Home', rssi: 0, authmode: 1, channel: 0 }] }],
  ['no list', '{"aps":{}}', 'Bad state: SoftAP /scan expected a list, got object'],
  ['nothing', ' ', 'Bad state: SoftAP /scan empty body'],
  ['a login page', login, noBike],
])('networks: %s', async (_, body, expected) => {
  const { client, outcome } = portal({ '/scan': body });
  expect(await outcome(client.scan())).toEqual([expected, 0]);
});

test('a lost connection is worth three attempts, a redirect none', async () => {
  const lost = portal({ '/scan': new Error('Connection reset by peer') });
  expect(await lost.outcome(lost.client.scan())).toEqual(['Connection reset by peer', 1200]);
  expect(lost.asked).toEqual(['GET /scan', 'bind', 'GET /scan', 'bind', 'GET /scan']);

  const redirected = portal({ '/scan': { statusCode: 302 } });
  const text =
    'Bad state: SoftAP /scan redirected (302). Stay on device hotspot (Hi-ZRNBEL) without captive-portal redirect.';
  expect(await redirected.outcome(redirected.client.scan())).toEqual([text, 0]);
});

const sent = 'POST /submit {"ssid":"Home","password":"secret"}';
const posts = (asked: string[]) => asked.filter((request) => request === sent).length;

test.each<[string, Answer | Answer[], unknown, number, number]>([
  ['taken', '{"success":true}', undefined, 1, 0],
  ['taken, told as text', '{"success":"true"}', undefined, 1, 0],
  ['taken without a word', '', undefined, 1, 0],
  ['an empty failure', { statusCode: 500, body: '' }, 'empty_response', 1, 0],
  ['an unknown reason', '{"success":false,"error":" Flash full "}', 'Flash full', 1, 0],
  ['an impossible name', '{"success":false,"error":"Invalid SSID"}', 'invalid_ssid', 1, 0],
  ['no connection, twice', '{"success":false,"error":"Failed to connect"}', 'wifi_connect_failed', 2, 600],
  ['no connection, then one', ['{"error":"无法连接"}', '{"success":true}'], undefined, 2, 600],
  ['no answer in time', new Error('timed out'), 'wifi_connect_failed', 2, 600],
])('submitted: %s', async (_, answer, expected, times, milliseconds) => {
  const { client, asked, outcome } = portal({ '/saved/list': '[]', '/submit': answer });
  expect(await outcome(client.submit('Home', 'secret'))).toEqual([expected, milliseconds]);
  expect(posts(asked)).toBe(times);
});

test.each<[string, Answer]>([
  ['left before it answered', new Error('Broken pipe')],
  ['seems to have answered with a redirect', { statusCode: 302, body: '' }],
])('a bike that %s has taken the network if it knows it', async (_, answer) => {
  const { client, asked, outcome } = portal({
    '/saved/list': ['[]', new Error('connection closed'), '{"ssids":["Home"]}'],
    '/submit': answer,
  });
  expect(await outcome(client.submit('Home', 'secret'))).toEqual([undefined, 2000]);
  expect(posts(asked)).toBe(1);
});

test('the password goes only to whoever has answered as the bike does', async () => {
  const café = portal({ '/': login, '/scan': login, '/saved/list': login, '/submit': '' });
  expect(await café.client.ping()).toBe(true);
  expect(await café.outcome(café.client.submit('Home', 'secret'))).toEqual([noBike, 0]);
  expect(posts(café.asked)).toBe(0);

  // The phone leaves the hotspot between the two attempts.
  const left = portal({ '/saved/list': ['[]', login], '/scan': login, '/submit': '{"error":"timeout"}' });
  expect(await left.outcome(left.client.submit('Home', 'secret'))).toEqual([noBike, 600]);
  expect(posts(left.asked)).toBe(1);

  const redirected = portal({
    '/saved/list': ['[]', { statusCode: 302 }],
    '/scan': login,
    '/submit': { statusCode: 302 },
  });
  expect(await redirected.outcome(redirected.client.submit('Home', 'secret'))).toEqual([noBike, 6200]);
  expect(posts(redirected.asked)).toBe(1);

  const olderBike = portal({ '/saved/list': { statusCode: 404, body: '' }, '/scan': '[]', '/submit': '' });
  expect(await olderBike.outcome(olderBike.client.submit('Home', 'secret'))).toEqual([undefined, 0]);
});
