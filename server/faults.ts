import type { RequestHandler, Response } from 'express';

const envelope = (code: number, msg: string) => ({ code, msg, data: null });

/** Ways in which a request can go wrong */
const faults = {
  displaced: (response: Response) => response.status(888).json(envelope(888, '您的账号已在别的设备登录')),
  refused: (response: Response) => response.json(envelope(1, '演示：请求被拒绝')),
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
  #planned: { fail: keyof typeof faults; path: string; phone: string; times: number }[] = [];

  plan({ fail = '', path = '', phone = '', times = 'Infinity' }: Record<string, string | undefined>) {
    if (!(fail in faults)) this.#planned = [];
    else this.#planned.push({ fail: fail as keyof typeof faults, path, phone, times: Number(times) });
  }

  happen: RequestHandler = ({ path, headers, query }, response, next) => {
    const who = `${String(headers.token)} ${String(query.phone)}`;
    const fault = this.#planned.find((one) => one.times > 0 && path.includes(one.path) && who.includes(one.phone));
    if (!fault) return next();
    fault.times--;
    faults[fault.fail](response, next);
  };
}
