import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { WebSocket, WebSocketServer } from 'ws';
import { standInBackend } from '../server/stand_in';
import { median } from '../src/platform/numbers';
import { webClock } from '../src/platform/web/clock';
import { openWebSocket } from '../src/platform/web/socket';
import { recordDemoLesson } from '../src/report/recorded_lesson.fixture';
import { rxQuestion } from '../src/report/rx_question';
import { type AiQuestion, answerLanguage } from '../src/voice/ai_question';
import { CorvelVoiceSessionApi } from '../src/voice/corvel_voice_session_api';
import { VoiceAssistantService } from '../src/voice/voice_assistant_service';
import { timeInTurns } from './in_turns';

const rounds = 60;
const warmUp = 10;
const middle = (times: number[]) => median(times.slice(warmUp));

/** How long people wait before the AI reads their question. */
export async function run() {
  const question = makeQuestions();
  await ask(question);
}

/** After half an hour of training. */
function makeQuestions(): AiQuestion {
  const times = { making: [] as number[], text: [] as number[] };
  let question: AiQuestion;
  let bytes = 0;
  for (let round = 0; round < rounds; round++) {
    const report = recordDemoLesson({}, true, 30); // A new one each time: what was made of a report is kept.
    const start = performance.now();
    question = rxQuestion({ report }, { videoTitle: '热身' }, answerLanguage('zh-CN'));
    const made = performance.now();
    bytes = JSON.stringify(question).length;
    times.making.push(made - start);
    times.text.push(performance.now() - made);
  }
  const [making, text] = [middle(times.making), middle(times.text)];
  console.log(
    `a question of ${Math.round(bytes / 1000)} kB: made in ${making.toFixed(1)} ms, turned into text in ${text.toFixed(2)} ms: ${(making / text).toFixed(1)} times`,
  );
  return question!;
}

async function ask(question: AiQuestion) {
  const { app, answerSocket } = standInBackend();
  const echo = new WebSocketServer({ noServer: true });
  const server = createServer(app).on('upgrade', (request, socket, head) => {
    if (request.url !== '/echo') return answerSocket(request, socket, head);
    echo.handleUpgrade(request, socket, head, (bare) => bare.on('message', (text) => bare.send(String(text))));
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const host = `127.0.0.1:${(server.address() as AddressInfo).port}`;
  Object.assign(globalThis, { WebSocket, location: { protocol: 'http:', host }, isSecureContext: true });

  const coach = new VoiceAssistantService({
    user: { isGuest: false, userId: 1, token: `13800138000.${Date.now()}`, onLogout: () => () => {} },
    api: new CorvelVoiceSessionApi(openWebSocket, webClock, { host, printsQuestions: false }),
    devices: () => [],
    stopSpeaking: () => {},
    app: { id: 'com.example', version: '1.0.0' },
    clock: webClock,
  });
  const text = JSON.stringify(question);
  const bare = () =>
    new Promise<void>((resolve) => {
      const socket = new WebSocket(`ws://${host}/echo`);
      socket.onopen = () => socket.send(text);
      socket.onmessage = () => resolve(socket.close());
    });
  const ours = async () => {
    if (!(await coach.requestPoseCoaching(question))) throw new Error('no answer');
    coach.deactivate();
  };
  const { bareMs, oursMs } = await timeInTurns({ bare, ours, rounds, warmUp });
  server.close();
  console.log(
    `asked over a new connection in ${oursMs.toFixed(1)} ms, a bare socket echoes it in ${bareMs.toFixed(1)} ms: ${(oursMs / bareMs).toFixed(2)} times`,
  );
}
