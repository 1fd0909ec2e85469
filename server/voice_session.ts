import { randomUUID } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { type WebSocket, WebSocketServer } from 'ws';
import { settings } from '../src/platform/settings.ts';
import { coachReply, type Context } from './coach.ts';
import type { Faults } from './faults.ts';
import type { Members } from './members.ts';

interface Question {
  type: string;
  id: string;
  data: { language: string; output_language?: string; context: Context };
}

/** The coach's AI. Members ask it over a connection of their own. */
export function voiceSessions(members: Members, faults: Faults) {
  const sockets = new WebSocketServer({ noServer: true });
  return (request: IncomingMessage, socket: Duplex, head: Buffer) => {
    if (!URL.canParse(request.url!, 'ws://localhost')) return void socket.destroy(); // Any page in the browser may knock.
    const { pathname, searchParams } = new URL(request.url!, 'ws://localhost');
    if (pathname !== '/ws') return; // Vite's own socket for hot reload comes by here too.
    sockets.handleUpgrade(request, socket, head, (session) => {
      const say = (type: string, data: object) => session.send(JSON.stringify({ v: 1, type, data }));
      const member = members.ofToken(searchParams.get('user_token') ?? '');
      if (!member || member.key === settings.guestPhone) {
        say('error', { code: 'UNAUTHORIZED', message: '登录已失效，请重新登录' });
        return session.close();
      }
      say('connected', { session_id: randomUUID(), capabilities: ['analyze'] });
      session.on('message', async (text) => {
        const { type, id, data } = JSON.parse(String(text)) as Question;
        if (type !== 'analyze') return;
        const reply = JSON.stringify(coachReply(data.context, /^en/.test(data.output_language ?? data.language)));
        const answer = (words: string) => say('analyze_result', { request_id: id, status: 'ok', text: words });
        const fault = faults.meet(answerFaults, '/ws', member.key);
        if (fault) await answerFaults[fault]({ reply, answer, session, say, id, faults });
        else answer(reply);
      });
    });
  };
}

interface Answering {
  reply: string;
  answer: (words: string) => void;
  session: WebSocket;
  say: (type: string, data: object) => void;
  id: string;
  faults: Faults;
}

/** Ways in which an answer can go wrong */
const answerFaults = {
  late: async ({ answer, reply, faults }: Answering) => {
    await faults.ended();
    answer(reply);
  },
  slow: ({ answer, reply }: Answering) => void setTimeout(() => answer(reply), 5000),
  nonsense: ({ answer, reply }: Answering) => answer(reply.slice(0, reply.length / 2)),
  wrapped: ({ answer, reply }: Answering) => answer(`Sure, here is your report!\n\`\`\`json\n${reply}\n\`\`\`\nEnjoy.`),
  mistyped: ({ answer }: Answering) =>
    answer('{"summary":["?"],"speakSummary":7,"diagnosis":"none","doctorAdvice":{}}'),
  english: ({ answer }: Answering) => answer('Great job today! Keep your shoulders low next time.'),
  refused: ({ say, id }: Answering) => say('error', { code: 'BUSY', message: '演示：请求被拒绝', request_id: id }),
  cut: ({ session }: Answering) => session.terminate(),
};
