import { isJsonMap, type JsonMap } from '../platform/json_fields';
import { loadable } from '../platform/safe_address';

const longestWaitMs = 20_000;

/**
 * Fetches a file that a lesson names, such as its course knowledge base, from wherever it lies: without the app's
 * headers and token. Null when there is none or when it isn't an object; throws when it could not be fetched or read.
 */
export async function fetchJson(url: string): Promise<JsonMap | null> {
  if (url === '') return null;
  // Not out of the browser's cache: lessons are edited without getting another address.
  const response = await fetch(loadable(url), { cache: 'no-cache', signal: AbortSignal.timeout(longestWaitMs) });
  if (response.status >= 500) throw new Error(`${url} answered with ${response.status}`);
  if (!response.ok) return null;

  const text = await response.text();
  const content: unknown = text === '' ? null : JSON.parse(text);
  return isJsonMap(content) ? content : null;
}
