/**
 * Reading records that other versions, the server or a knowledge base's author wrote. What is missing gets its default.
 * Only a number that is none makes a record unreadable: guessing there would show a wrong score as a true one.
 */

export type JsonMap = Record<string, unknown>;

/** A record of a known kind as it was stored. Any version may have written it: its values have to be checked. */
export type Stored<Fields> = { readonly [Key in keyof Fields]?: unknown };

export function isJsonMap(value: unknown): value is JsonMap {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** The object that a text holds; nothing if it holds something else or is damaged. */
export function decodeJsonMap(
  text: string | null | undefined,
  onError?: (error: unknown) => void,
): JsonMap | undefined {
  if (!text) return undefined;
  try {
    const value: unknown = JSON.parse(text);
    return isJsonMap(value) ? value : undefined;
  } catch (error) {
    onError?.(error);
    return undefined;
  }
}

/** The objects of a list, without whatever else stands in it; none if it isn't a list. */
export function mapsIn(value: unknown): JsonMap[] {
  return Array.isArray(value) ? value.filter(isJsonMap) : [];
}

/** Numbers and truth values count as their text; what is missing as `''`. */
export function textIn(value: unknown): string {
  return typeof value === 'object' ? (value ? JSON.stringify(value) : '') : String(value ?? '');
}

export function numberIn<Fields extends object>(map: Fields, key: keyof Fields & string): number {
  const value: unknown = map[key] ?? 0;
  if (typeof value !== 'number' || !Number.isFinite(value))
    throw new TypeError(`"${key}" is not a number: ${textIn(value)}`);
  return value;
}

export function integerIn<Fields extends object>(map: Fields, key: keyof Fields & string): number {
  return Math.trunc(numberIn(map, key)) + 0; // + 0 turns −0 into 0.
}

/** For writing: leaves out the keys that have no value. */
export function withoutMissing(map: JsonMap): JsonMap {
  return Object.fromEntries(Object.entries(map).filter(([, value]) => value !== undefined));
}
