/** The more important line is heard; equals don't cut each other off. */
const kinds = {
  realtimeHint: { priority: 10, interrupts: false },
  segmentAdvice: { priority: 40, interrupts: false },
  trainingReport: { priority: 80, interrupts: false },
  systemNotice: { priority: 100, interrupts: true },
  courseKbCue: { priority: 50, interrupts: false },
};
export type CoachingSpeechKind = keyof typeof kinds;

export const priorityOf = (kind: CoachingSpeechKind) => kinds[kind].priority;

/** One line to be spoken. */
export interface CoachingSpeechRequest {
  text: string;
  kind: CoachingSpeechKind;
  /** Ends what is being said and skips the pauses between lines. Left out, the kind decides. */
  interrupt?: boolean;
  /** Where the sound of this text already lies. */
  preparedAudioPath?: string;
}

export const shouldInterrupt = ({ interrupt, kind }: CoachingSpeechRequest) => interrupt ?? kinds[kind].interrupts;
