import { expect, test } from 'vitest';
import { FakeClock } from '../platform/fake/clock';
import { FakeSockets } from '../platform/fake/socket';
import { CorvelVoiceSessionApi } from './corvel_voice_session_api';
import type { VoiceMessage } from './voice_protocol';

const request = {
  scene: 'pose_training_report',
  intent: 'training_summary',
  context: { course: '热身' },
  userText: '写报告',
  language: 'zh',
  locale: 'zh-CN',
  outputLanguage: 'zh-CN',
};
const person = { userToken: 'a+b/c', clientId: 'com.example-android-1.0.0' };

function open(answer?: FakeSockets['answer']) {
  const sockets = new FakeSockets();
  const clock = new FakeClock();
  sockets.answer = answer;
  const api = new CorvelVoiceSessionApi(sockets.open, clock, {
    host: ' https://voice.example.com/any/path ',
    printsQuestions: false,
  });
  api.setAutoReconnect();
  return { api, sockets, clock };
}

async function openConnected() {
  const opened = open((socket) => socket.accept());
  await opened.api.connect(person);
  return opened;
}

test('the backend reads what it expects, key by key and in order', async () => {
  const { api, sockets } = open((socket) => socket.accept());
  await api.connect({ ...person, appVersion: '1.0.0', mac: 'AA:BB' });
  api.updateScene('pose_training', {});
  api.sendPlaybackStatus('playing', 1);
  void api.requestAnalysis(request);
  void api.requestAnalysis({ ...request, context: { language: 'en' }, userText: '', locale: '', outputLanguage: '' });
  await undefined;

  expect(sockets.last.address).toBe(
    'wss://voice.example.com/ws?client=app&user_token=a%2Bb%2Fc&client_id=com.example-android-1.0.0&protocol_v=1&app_version=1.0.0&mac=AA%3ABB',
  );
  const id = /[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[\da-f]{4}-[\da-f]{12}/g;
  const now = '2026-01-05T08:00:00.000Z';
  expect(sockets.last.heard.map((text) => text.replaceAll(id, 'ID'))).toEqual([
    `{"v":1,"type":"scene_update","ts":"${now}","data":{"scene":"pose_training","timestamp":"${now}"}}`,
    `{"type":"playback_status","status":"playing","queue_size":1,"timestamp":"${now}"}`,
    `{"v":1,"type":"analyze","id":"ID","ts":"${now}","data":{"request_id":"ID","scene":"pose_training_report","intent":"training_summary","language":"zh","locale":"zh-CN","output_language":"zh-CN","context":{"course":"热身","language":"zh"},"user_text":"写报告","timestamp":"${now}"}}`,
    `{"v":1,"type":"analyze","id":"ID","ts":"${now}","data":{"request_id":"ID","scene":"pose_training_report","intent":"training_summary","language":"zh","context":{"language":"en"},"timestamp":"${now}"}}`,
  ]);
});

test.each<[string, (id: string) => object, object | undefined]>([
  [
    'a line of the coach',
    (request_id) => ({ type: 'update_dialogue', data: [7, { role: 'assistant', content: ' Good ', request_id }] }),
    { status: 'ok', text: 'Good' },
  ],
  [
    'a part of an answer',
    (request_id) => ({ type: 'analyze_result', data: { request_id, status: 'partial', text: ' Good ' } }),
    { status: 'partial', text: 'Good' },
  ],
  [
    'an empty answer',
    (request_id) => ({ type: 'analyze_result', data: { request_id, status: 'ok', text: ' ' } }),
    { status: 'ok' },
  ],
  [
    'an answer without a status',
    (request_id) => ({ type: 'analyze_result', data: { request_id } }),
    { status: 'error', error: 'error' },
  ],
  [
    'an error',
    (request_id) => ({ type: 'error', data: { request_id, retryable: true } }),
    { status: 'error', error: 'UNKNOWN' },
  ],
])('%s answers the question', async (_, message, expected) => {
  const { api, sockets, clock } = await openConnected();
  const answer = api.requestAnalysis(request);
  await undefined;
  const { id } = JSON.parse(sockets.last.heard[0]!);
  for (const noise of ['{"type":', '[]', '{"type":"toString"}', '{"type":"update_dialogue"}']) sockets.last.say(noise);
  sockets.last.say({ type: 'update_dialogue', data: { role: 'user', content: 'Me', request_id: id } });
  sockets.last.say({ type: 'analyze_result', data: { request_id: 'another', status: 'ok', text: 'No' } });
  sockets.last.say(message(id));
  expect(await answer).toEqual({ requestId: id, ...expected });
  expect(clock.pending).toBe(0);
});

test('what the backend says by itself is passed on', async () => {
  const { api, sockets } = await openConnected();
  const heard: VoiceMessage[] = [];
  api.messages.subscribe((message) => heard.push(message));
  sockets.last.say({ type: 'connected', data: { session_id: 7, capabilities: 'all' } });
  sockets.last.say({ type: 'interrupt' });
  sockets.last.say({ type: 'client_action', data: { actions: [' pause ', { name: 'resume' }, 7], ackMode: 'spoken' } });
  sockets.last.say({ type: 'client_action', data: { actions: [' '], name: 'stop', ack_mode: 'silent' } });
  sockets.last.say({ type: 'session_end', data: {} });
  expect(heard).toEqual([
    { type: 'connected', sessionId: '7', capabilities: [] },
    { type: 'interrupt' },
    { type: 'client_action', actions: ['pause', 'resume'], ackMode: 'spoken' },
    { type: 'client_action', actions: ['stop'], ackMode: 'silent' },
    { type: 'session_end', reason: 'user_stop' },
  ]);

  sockets.last.listener.onBytes(new Uint8Array());
  expect(api.sessionState.value).toBe('idle');
  sockets.last.listener.onBytes(new Uint8Array(2));
  expect(api.sessionState.value).toBe('speaking');
});

test('a backend that is away is looked for five more times, then with the next question', async () => {
  const { api, sockets, clock } = open((socket) => socket.refuse());
  const tries: number[] = [];
  const start = clock.now();
  sockets.answer = (socket) => {
    tries.push(clock.now() - start);
    socket.refuse();
  };
  await api.connect(person);
  expect(api.connectionState.value).toBe('reconnecting');
  await clock.advance(60_000);
  expect(tries).toEqual([0, 2000, 5000, 8000, 11_000, 14_000]);
  expect([api.connectionState.value, api.sessionState.value]).toEqual(['failed', 'error']);

  sockets.answer = (socket) => socket.accept();
  void api.requestAnalysis(request);
  await clock.advance(0);
  expect(sockets.last.heard).toHaveLength(1);
});

test('nobody waits for ever for a connection', async () => {
  const { api, sockets, clock } = open();
  const connected = api.connect(person);
  await clock.advance(45_000);
  await connected;
  expect(sockets.alive).toEqual([]);
  await clock.advance(2000);
  expect(sockets.alive).toHaveLength(1);
  await clock.advance(3000);
  expect(sockets.alive).toEqual([]);
});

test('an old attempt to reconnect leaves a connection alone that works by then', async () => {
  const { api, sockets, clock } = await openConnected();
  sockets.last.drop();
  const answer = api.requestAnalysis(request);
  await clock.advance(10_000);
  expect(sockets.all).toHaveLength(2);
  const { id } = JSON.parse(sockets.last.heard[0]!);
  sockets.last.say({ type: 'analyze_result', data: { request_id: id, status: 'ok', text: 'Good' } });
  expect(await answer).toMatchObject({ text: 'Good' });
});

test('a refused token is not tried again before somebody connects anew', async () => {
  const { api, sockets, clock } = await openConnected();
  const answer = api.requestAnalysis(request);
  sockets.last.say({ type: 'error', data: { code: 'UNAUTHORIZED' } });
  expect([api.connectionState.value, api.sessionState.value]).toEqual(['failed', 'error']);
  sockets.last.drop();
  expect(await answer).toBeUndefined();
  expect(await api.requestAnalysis(request)).toBeUndefined();
  await clock.advance(60_000);
  expect(sockets.all).toHaveLength(1);

  await api.connect({ ...person, userToken: 'new' });
  expect(api.connectionState.value).toBe('connected');
});

test.each(['opening', 'open', 'waiting to reconnect'])(
  'disconnecting while %s leaves nothing behind',
  async (state) => {
    const { api, sockets, clock } = open(state === 'opening' ? undefined : (socket) => socket.accept());
    const connected = api.connect(person);
    if (state !== 'opening') await connected;
    const answer = api.requestAnalysis(request);
    await undefined;
    if (state === 'waiting to reconnect') sockets.last.drop();
    api.disconnect();
    await connected;
    sockets.last.accept(); // The network was slower than the person.

    expect(await answer).toBeUndefined();
    expect([sockets.alive, clock.pending]).toEqual([[], 0]);
    expect([api.connectionState.value, api.sessionState.value]).toEqual(['disconnected', 'idle']);
  },
);
