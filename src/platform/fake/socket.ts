import type { OpenSocket, SocketListener } from '../socket';

/** The other side of every connection that was asked for, for tests to steer. */
export class FakeSockets {
  readonly all: FakeSocket[] = [];
  /** What becomes of the next ones; without it, they wait until a test opens or refuses them. */
  answer?: ((socket: FakeSocket) => void) | undefined;

  open: OpenSocket = (address, listener, life) =>
    new Promise((resolve) => {
      const socket = new FakeSocket(address, listener, life, resolve);
      this.all.push(socket);
      life.addEventListener('abort', socket.end);
      this.answer?.(socket);
    });

  /** Those that hold a connection or still try to. */
  get alive() {
    return this.all.filter(({ state }) => state !== 'closed');
  }

  get last() {
    return this.all.at(-1)!;
  }
}

class FakeSocket {
  state: 'opening' | 'open' | 'closed' = 'opening';
  readonly heard: string[] = [];
  onHeard: (text: string) => void = () => {};

  constructor(
    readonly address: string,
    readonly listener: SocketListener,
    readonly life: AbortSignal,
    private readonly settle: (socket: Awaited<ReturnType<OpenSocket>>) => void,
  ) {}

  accept = () => {
    if (this.state !== 'opening') return;
    this.state = 'open';
    this.settle({
      send: (text) => {
        if (this.state !== 'open') return;
        this.heard.push(text);
        this.onHeard(text);
      },
    });
  };

  refuse = () => this.end();

  say(message: unknown) {
    if (this.state === 'open') this.listener.onText(typeof message === 'string' ? message : JSON.stringify(message));
  }

  /** The network or the backend ends the connection. */
  drop() {
    if (this.state !== 'open') return;
    this.state = 'closed';
    this.listener.onClose();
  }

  end = () => {
    this.state = 'closed';
    this.settle(undefined);
  };
}
