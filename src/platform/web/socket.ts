import type { OpenSocket } from '../socket';

export const openWebSocket: OpenSocket = (address, listener, life) =>
  new Promise((resolve) => {
    if (life.aborted) return resolve(undefined);
    const socket = new WebSocket(withoutCertificateAtHome(address));
    socket.binaryType = 'arraybuffer';
    const end = () => {
      socket.onopen = socket.onmessage = socket.onclose = null;
      socket.close();
      resolve(undefined);
    };
    life.addEventListener('abort', end, { once: true });

    socket.onopen = () => {
      socket.onclose = () => listener.onClose();
      resolve({ send: (text) => socket.send(text) });
    };
    socket.onmessage = ({ data }: MessageEvent<string | ArrayBuffer>) => {
      if (typeof data === 'string') listener.onText(data);
      else listener.onBytes(new Uint8Array(data));
    };
    socket.onclose = () => resolve(undefined);
  });

/**
 * On a developer's machine the app comes without a certificate, and so does the backend at the same address. Only there
 * does a page from a plain address count as secure.
 */
function withoutCertificateAtHome(address: string): string {
  const isAtHome = location.protocol === 'http:' && isSecureContext;
  return isAtHome && address.startsWith(`wss://${location.host}/`) ? address.replace('wss:', 'ws:') : address;
}
