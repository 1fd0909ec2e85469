import type { RequestHandler, Response } from 'express';

const envelope = (code: number, msg: string) => ({ code, msg, data: null });

/** Ways in which a request can go wrong */
const faults = {
  displaced: (response: Response) => response.status(888).json(envelope(888, '您的账号已在别的设备登录')),
  refused: (response: Response) => response.json(envelope(1, '演示：请求被拒绝')),
  busy: (response: Response) => response.json(envelope(500, '演示：系统繁忙')),
  500: (response: Response) => response.status(500).json(envelope(500, '演示：服务器错误')),
  slow: (_: Response, next: () => void) => setTimeout(next, 5000),
  cut: (response: Response) =>
    response.set({ 'content-type': 'application/json', 'content-length': '999' }).write('{"code":0,', () => {
      response.destroy();
    }),
  nonsense: (response: Response) => response.send('<h1>It works!</h1>'),
};

/** Lets the developer decide which requests fail, and how. */
export class Faults {
  #planned: { fail: string; path: string; phone: string; times: number }[] = [];
  readonly #waiting = new Set<() => void>();

  plan({ fail = '', path = '', phone = '', times = 'Infinity' }: Record<string, string | undefined>) {
    if (fail) this.#planned.push({ fail, path, phone, times: Number(times) });
    else this.#end();
  }

  /** When the developer has had enough of them */
  ended = () => new Promise<void>((resolve) => this.#waiting.add(resolve));

  /** The next planned fault, of those that are possible there. `who` holds the phone number. */
  meet<Possible extends object>(possible: Possible, path: string, who: string): keyof Possible | undefined {
    const fault = this.#planned.find(
      (one) => one.fail in possible && one.times > 0 && path.includes(one.path) && who.includes(one.phone),
    );
    if (fault) fault.times--;
    return fault?.fail as keyof Possible | undefined;
  }

  happen: RequestHandler = ({ path, headers, query }, response, next) => {
    const fault = this.meet(faults, path, `${String(headers.token)} ${String(query.phone)}`);
    if (fault) faults[fault](response, next);
    else next();
  };

  #end() {
    this.#planned = [];
    for (const resolve of this.#waiting) resolve();
    this.#waiting.clear();
  }
}
