import { logError } from '../platform/log';
import { connectionFailure, type Reply } from './reply';
import { logReply, logRequest } from './request_log';
import { signatures, strToMd5 } from './signatures';

/** Reports are long and some connections slow, but what waits behind a request must get its turn. */
const longestWaitMs = 120_000;

export type Query = Readonly<Record<string, string | number | boolean | null>>;

export interface RestRequest {
  method?: 'GET' | 'POST';
  /** Below the base address, with or without a slash in front. */
  path: string;
  query?: Query;
  /** Goes out as JSON, a form as multipart. */
  body?: object;
  signal?: AbortSignal;
}

/** What a server sent, good or bad. */
export interface Answer {
  status: number;
  statusText: string;
  /** Decoded, or the text as it came when that is no JSON. */
  body: unknown;
}

export async function signedFetch(baseUrl: string, request: RestRequest, token: string | null): Promise<Reply<Answer>> {
  const { method = 'GET', path, query = {}, body, signal = AbortSignal.timeout(longestWaitMs) } = request;
  const address = new URL(path.replace(/^\/+/, ''), baseUrl);
  for (const [key, value] of Object.entries(query)) address.searchParams.set(key, String(value));
  if (import.meta.env.DEV) logRequest(address, body);

  const isForm = body instanceof FormData;
  try {
    const response = await fetch(address, {
      method,
      headers: {
        ...(!isForm && { 'content-type': 'application/json' }), // A form's type names its boundary: the browser does it.
        ...stamp(address, method),
        ...(token !== null && { token }),
      },
      body: isForm ? body : body && JSON.stringify(body),
      signal,
      // Some addresses carry passwords and tokens.
      cache: 'no-store',
      referrerPolicy: 'no-referrer',
    });
    const { status, statusText } = response;
    const answer: Answer = { status, statusText, body: decode(await response.text()) };
    if (import.meta.env.DEV) logReply(address, status, answer.body);
    return { ok: true, data: answer };
  } catch (error) {
    if (!signal.aborted) logError(path, error);
    return connectionFailure(signal);
  }
}

const randomBelow = (limit: number) => Math.floor(Math.random() * limit);

function stamp(address: URL, method: string) {
  const nonce = randomBelow(99_999_999) + randomBelow(9_999) + randomBelow(99_999);
  const timestamp = Date.now() + 1000 + randomBelow(9_999);
  return {
    nonce: String(nonce),
    timestamp: String(timestamp),
    'X-Client-Channel': 'tarvex_app',
    MD5: strToMd5(signatures(address.searchParams, nonce, timestamp, method.toLowerCase())),
  };
}

function decode(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
