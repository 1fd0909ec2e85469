import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { locale } from '../src/l10n/translate.ts';
import { FakeClock } from '../src/platform/fake/clock.ts';
import { openWebSocket } from '../src/platform/web/socket.ts';
import { demoLesson, recordDemoLesson } from '../src/report/demo_session.fixture.ts';
import { rxQuestion } from '../src/report/rx_question.ts';
import { applyAiReply } from '../src/report/rx_reply.ts';
import { composeLocal } from '../src/report/training_rx_report.ts';
import { answerLanguage } from '../src/voice/ai_question.ts';
import { CorvelVoiceSessionApi } from '../src/voice/corvel_voice_session_api.ts';
import { VoiceAssistantService } from '../src/voice/voice_assistant_service.ts';
import { standInBackend } from './stand_in.ts';

const phone = '13800138010';
let server: Server;
let host: string;

beforeAll(async () => {
  const { app, answerSocket } = standInBackend();
  server = createServer(app).on('upgrade', answerSocket);
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  host = `127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterAll(() => server.close());

beforeEach(() => {
  vi.stubGlobal('location', { protocol: 'http:', host });
  vi.stubGlobal('isSecureContext', true);
  vi.stubGlobal('WebSocket', BrowserSocket);
});
afterEach(async () => {
  await fetch(`http://${host}/stand-in`);
  locale.value = 'zh-CN';
});

/** A browser keeps a failed connection to itself; in Node it would end the test. */
class BrowserSocket extends WebSocket {
  constructor(address: string) {
    super(address);
    this.on('error', () => {});
  }
}

function openCoach({ token = `${phone}.${Date.now()}`, at = host } = {}) {
  const clock = new FakeClock();
  const api = new CorvelVoiceSessionApi(openWebSocket, clock, { host: at, printsQuestions: false });
  const coach = new VoiceAssistantService({
    user: { isGuest: false, userId: 7, token, onLogout: () => () => {} },
    api,
    devices: () => [],
    stopSpeaking: () => {},
    app: { id: 'com.example', version: '1.0.0' },
    clock,
  });
  const questions = vi.spyOn(api, 'requestAnalysis');
  return { clock, coach, questions };
}

const report = recordDemoLesson();
const session = { report, knowledgeBase: demoLesson, localSummary: 'Written on the phone.' };

/** What people hear after the demo lesson. */
async function askAbout(coach: VoiceAssistantService) {
  const reply = await coach.requestPoseCoaching(rxQuestion(session, { videoTitle: '热身' }, answerLanguage('')));
  return applyAiReply(reply ?? '', composeLocal(session), session).speak;
}

const local = 'Written on the phone.';
const fromAi = '练得不错。下次多留意左肩。继续加油。';

test.each([
  ['nothing', fromAi, 1],
  ['wrapped', fromAi, 1],
  ['english', fromAi, 2],
  ['nonsense', local, 1],
  ['mistyped', local, 1],
  ['refused', local, 1],
  ['cut', local, 1],
])('an answer with %s wrong becomes %j after %i questions', async (fail, heard, times) => {
  await fetch(`http://${host}/stand-in?fail=${fail}&path=ws&phone=${phone}&times=1`);
  const { coach, questions } = openCoach();
  expect(await askAbout(coach)).toBe(heard);
  expect(questions).toHaveBeenCalledTimes(times);
  coach.deactivate();
});

test('the AI answers in the language of the app', async () => {
  locale.value = 'en';
  const { coach } = openCoach();
  expect(await askAbout(coach)).toBe('Well done. Watch your left shoulder. See you next time.');
  coach.deactivate();
});

test('an AI that only speaks English is asked again once, not for ever', async () => {
  await fetch(`http://${host}/stand-in?fail=english&path=ws`);
  const { coach, questions } = openCoach();
  expect(await askAbout(coach)).toMatch(/^Great job/);
  expect(questions).toHaveBeenCalledTimes(2);
  coach.deactivate();
});

test('whoever gets no answer for 45 seconds reads what the phone wrote', async () => {
  await fetch(`http://${host}/stand-in?fail=late&path=ws`);
  const { coach, clock, questions } = openCoach();
  const heard = askAbout(coach);
  await vi.waitFor(() => expect(questions).toHaveBeenCalled());
  await clock.advance(45_000);
  expect(await heard).toBe(local);
  coach.deactivate();
});

test.each([
  ['an ended session', { token: `${phone}.0` }],
  ['no connection', { at: '127.0.0.1:1' }],
])('%s ends in what the phone wrote, and leaves nothing behind', async (_, options) => {
  const { coach, clock } = openCoach(options);
  expect(await askAbout(coach)).toBe(local);
  coach.deactivate();
  expect(clock.pending).toBe(0);
});

test('two questions at once are both answered, one after the other', async () => {
  const { coach, clock } = openCoach();
  const heard = [askAbout(coach), askAbout(coach)];
  await heard[0];
  await clock.advance(120);
  expect(await Promise.all(heard)).toEqual([fromAi, fromAi]);
  coach.deactivate();
});

test('whoever leaves while the connection is being made keeps none', async () => {
  const connections = () => new Promise((resolve) => server.getConnections((_, count) => resolve(count)));
  const before = await connections();
  const { coach, clock } = openCoach();
  const heard = askAbout(coach);
  coach.deactivate();
  expect(await heard).toBe(local);
  await vi.waitFor(async () => expect(await connections()).toBe(before));
  expect(clock.pending).toBe(0);
});

test('any page in the browser may knock, but not end the server', async () => {
  const knock = new BrowserSocket(`ws://${host}//`);
  await new Promise((resolve) => knock.on('close', resolve));
  expect((await fetch(`http://${host}/stand-in`)).ok).toBe(true);
});
