import { type ReadonlySignal, signal } from '@preact/signals';

export type VoicePhase = 'preparing' | 'listening' | 'thinking' | 'replying';

/** A conversation with the coach as people see it. */
export interface VoiceSession {
  readonly sessionOverlayVisible: ReadonlySignal<boolean>;
  readonly sessionPhase: ReadonlySignal<VoicePhase>;
  /** What each of the two said last. */
  readonly userTranscript: ReadonlySignal<string>;
  readonly assistantText: ReadonlySignal<string>;
  stopCloudSession(): unknown;
}

/** What the panel above all pages shows, and how often that has begun anew. */
export const overlaidSession = signal<{ session: VoiceSession; generation: number } | undefined>(undefined);

/** Somebody else may be signed in: the panel that is open goes, and the next one is made from scratch. */
export function markServiceRecreated(session: VoiceSession) {
  overlaidSession.value = { session, generation: (overlaidSession.peek()?.generation ?? 0) + 1 };
}
