/** `cutOff`: stopped, or replaced by a newer line, before its end. `notPlayed`: nothing was or will be heard of it. */
export type SpeechOutcome = 'played' | 'cutOff' | 'notPlayed';

/** Who wants a line to be heard. */
export interface SpeechListener {
  /** Ends the line, also one that still waits. */
  life?: AbortSignal;
  /** A lesson's video plays meanwhile: the line is mixed into its sound. */
  softForVideoMix?: boolean;
  /** Called right before the line is heard, to turn other sound down. */
  onPlaybackStart?(): Promise<number | undefined> | number | undefined;
  /** Follows each `onPlaybackStart`, with its answer, once the line is over. */
  onSpeakComplete?(token: number | undefined): void | Promise<void>;
}

/** What speaks the coach's lines. The newest line ends those before it. */
export interface CoachingSpeechBackend {
  /** False when this phone has to do without the coach's own voice, if only for now: nobody waits for its download. */
  ensureReady(): Promise<boolean>;
  /** Resolves when the line is over. */
  speak(text: string, listener: SpeechListener): Promise<SpeechOutcome>;
  /** Plays a sound from `Files`. */
  speakFile(path: string, listener: SpeechListener): Promise<SpeechOutcome>;
  /** A wave file in memory. */
  synthesizeToFile(text: string): Promise<Blob | undefined>;
}
