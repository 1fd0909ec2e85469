import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import * as z from 'zod/mini';
import { pullUpData } from '../src/backend/history_net';
import { RestClient, type Session } from '../src/backend/rest_client';
import { timeInTurns } from './in_turns';

const row = {
  burnCalories: 31.5,
  deviceType: '智能跳绳',
  exerciseNumber: 420,
  exerciseTime: 180,
  isDel: '0',
  todayDate: '2025-03-01',
  userId: 7,
};
const workouts = (count: number) => Array.from({ length: count }, (_, id) => ({ ...row, id }));
const session: Session = {
  userId: 7,
  token: 'a token as long as the real ones are',
  sessionGeneration: 1,
  sessionAbandoned: false,
  renew() {},
  end() {},
};

export async function run() {
  for (const count of [30, 1500]) {
    const body = JSON.stringify({ code: 0, msg: 'ok', data: workouts(count) });
    const server = createServer((_, response) => response.end(body));
    await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
    const baseUrl = `http://127.0.0.1:${(server.address() as AddressInfo).port}/fit/`;
    const client = new RestClient(baseUrl, session);

    const bare = async () => void (await (await fetch(`${baseUrl}appHistory/queryPushUps?deviceType=1`)).text());
    const ours = async () => {
      const reply = await client.get('appHistory/queryPushUps', z.array(pullUpData), { deviceType: 1 });
      if (!reply.ok) throw new Error(reply.message);
    };
    const { bareMs, oursMs } = await timeInTurns({ bare, ours, rounds: 300, warmUp: 50 });
    server.close();
    server.closeAllConnections();

    const added = (oursMs - bareMs).toFixed(2);
    console.log(
      `${count} workouts (${Math.round(body.length / 1000)} kB): signing, sending and decoding add ${added} ms to ${bareMs.toFixed(2)} ms`,
    );
  }
}
