import { translate, translateWithParams, type MessageKey } from '../l10n/translate';

export type Reply<T> = { ok: true; data: T } | Failure;

/** Whatever went wrong, `message` can be shown to the person as it is. */
export interface Failure {
  ok: false;
  why: 'offline' | 'server' | 'refused' | 'sessionEnded' | 'unreadable' | 'cancelled';
  message: string;
  /** The backend's own code or the HTTP status; -1 where no reply came. */
  code: number;
}

const messageOfStatus: Record<number, MessageKey> = {
  400: 'requestInvalid',
  401: 'requestUnauthorised',
  403: 'requestForbidden',
  404: 'serverNotFound',
  405: 'requestMethodForbidden',
  500: 'serverFailed',
  502: 'serverGatewayFailed',
  503: 'serverDown',
  505: 'serverHttpVersion',
};

/** Of lost connections and ended sessions the person has heard by the time a reply arrives. */
export const isUntold = ({ why }: Failure) => why === 'refused' || why === 'unreadable';

/** The backend has said yes or no: asking again would change nothing, or count it twice. */
export const isSettled = (reply: Reply<unknown>) => reply.ok || (reply.why === 'refused' && !isBusy(reply.code));

/** By codes of HTTP it says that something is wrong with itself, not with what was asked, or that it has too much to do. */
const isBusy = (code: number) => code === 429 || (code >= 500 && code <= 599);

/** Whatever else waits to be sent would fare no better now. */
export const isCutOff = (reply: Reply<unknown>) => !reply.ok && ['offline', 'sessionEnded'].includes(reply.why);

export function serverFailure(status: number, statusText: string): Failure {
  const key = messageOfStatus[status];
  return {
    ok: false,
    why: 'server',
    message: key ? translate(key) : statusText || networkProblem(status),
    code: status,
  };
}

/** No reply came, or none to its end. */
export function connectionFailure(signal?: AbortSignal): Failure {
  if (!signal?.aborted) return { ok: false, why: 'offline', message: translate('networkUnreachable'), code: -1 };
  return signal.reason?.name === 'TimeoutError'
    ? { ok: false, why: 'offline', message: translate('connectionTimedOut'), code: -1 }
    : { ok: false, why: 'cancelled', message: translate('requestCancelled'), code: -1 };
}

export const unreadable = (): Failure => ({
  ok: false,
  why: 'unreadable',
  message: translate('unreadableReply'),
  code: -1,
});

export const sessionEnded = (message = translate('sessionEnded')): Failure => ({
  ok: false,
  why: 'sessionEnded',
  message,
  code: 1,
});

/** The short notice that every fault of network or server gives. */
export const networkProblem = (code: number) => translateWithParams('networkProblem', { code });
