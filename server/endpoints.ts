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
export type Endpoints = Record<string, (ask: Ask) => unknown>;

/** Thrown by an endpoint that says no. */
export class Refusal extends Error {}
