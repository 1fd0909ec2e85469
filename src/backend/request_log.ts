import { logDebug } from '../platform/log';

const hidden = '*****';
const replySecrets = ['token', 'password'];
/** Sent codes open an account: those from text messages and from WeChat. In a reply, `code` only tells the outcome. */
const requestSecrets = [...replySecrets, 'code'];

export function logRequest(address: URL, body: unknown) {
  logDebug('网络请求', addressWithoutSecrets(address), redactLogSecrets(body, requestSecrets));
}

export function logReply(address: URL, status: number, body: unknown) {
  const bringsToken = address.pathname.endsWith('refreshToken');
  const shown = redactLogSecrets(body, bringsToken ? [...replySecrets, 'data'] : replySecrets);
  logDebug('响应日志', addressWithoutSecrets(address), status, shown);
}

function redactLogSecrets(value: unknown, secrets: string[]): unknown {
  if (Array.isArray(value)) return value.map((element) => redactLogSecrets(element, secrets));
  if (value instanceof FormData || typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(
    Object.entries(value).map(([key, inner]) => [
      key,
      inner !== null && secrets.includes(key.toLowerCase()) ? hidden : redactLogSecrets(inner, secrets),
    ]),
  );
}

function addressWithoutSecrets(address: URL) {
  const shown = new URL(address);
  for (const key of address.searchParams.keys()) {
    if (requestSecrets.includes(key.toLowerCase())) shown.searchParams.set(key, hidden);
  }
  return shown.href;
}
