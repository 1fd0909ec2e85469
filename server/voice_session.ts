import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import type { Faults } from './faults.ts';
import type { Members } from './members.ts';

/** The voice session: answers every line with a line. */
export function voiceSessions(_members: Members, _faults: Faults) {
  const sockets = new WebSocketServer({ noServer: true });
  return (request: IncomingMessage, socket: Duplex, head: Buffer) => {
    if (request.url !== '/voice') return; // Vite's own socket for hot reload comes by here too.
    sockets.handleUpgrade(request, socket, head, (session) => {
      session.on('message', (line) => session.send(JSON.stringify({ type: 'reply', text: `I heard: ${line}` })));
    });
  };
}
