import type { Member, Members } from './members.ts';

export interface Ask {
  /** Whose token came with the request. Those who aren't signed in yet have none. */
  member: Member;
  members: Members;
  query: Record<string, string>;
  // oxlint-disable-next-line typescript/no-explicit-any -- The app's own requests; what else comes may fail.
  body: any;
  /** Tells the developer something, such as a code that a phone would get. */
  tell(text: string): void;
}

/** By method and path. What an endpoint returns is the reply's "data". */
export type Endpoints = Record<string, Endpoint>;
type Endpoint = ((ask: Ask) => unknown) & { isOpenToAll?: true };

/** For people whose session has ended or not begun. */
export const openToAll = (answer: (ask: Ask) => unknown): Endpoint =>
  Object.assign(answer, { isOpenToAll: true as const });

/** One table of all. A path given twice would hide one of the two. */
export function together(...parts: Endpoints[]): Endpoints {
  const paths = parts.flatMap((part) => Object.keys(part));
  const twice = paths.find((path, index) => paths.indexOf(path) !== index);
  if (twice) throw new Error(`Two endpoints answer ${twice}`);
  return Object.assign({}, ...parts);
}

/** Thrown by an endpoint that says no. */
export class Refusal extends Error {}
