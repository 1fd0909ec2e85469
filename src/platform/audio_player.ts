import type { ReadonlySignal } from '@preact/signals';

/** Plays short sounds, one at a time, and without delay: effects, beeps, spoken lines. */
export interface SoundPlayer {
  /** From 0 to 1. */
  volume: number;
  /** How long the loaded sound is, in milliseconds; undefined while that isn't known. */
  readonly durationMs: number | undefined;
  /** Takes the address of a sound or its content and stands at its start. Rejects when it can't be played. */
  load(source: string | Blob): Promise<void>;
  /** Resolves once sound comes out. Rejects when the browser refuses, as it does before the first touch. */
  play(): Promise<void>;
  /** Resolves when nothing plays any more: true at the sound's own end, false after a stop or another sound. */
  finished(): Promise<boolean>;
  /** The next `play` begins at the start. */
  stop(): void;
  dispose(): void;
}

/** Plays music, beginning while the rest still arrives. */
export interface AudioPlayer extends SoundPlayer {
  readonly isPlaying: ReadonlySignal<boolean>;
  /** Something else has paused it: another app's music, a call, the phone's own buttons. Until it plays again. */
  readonly isInterrupted: boolean;
  isLooping: boolean;
  /** The next `play` goes on from here. */
  pause(): void;
}
