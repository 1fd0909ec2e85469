/**
 * Where a session stands. Only `SessionFlow` changes it:
 *
 *     idle → scanning → preparing → briefing → countdown → running ⇄ paused → ending → ended
 *
 * A start that is cancelled or fails leads back to `idle`; from `ended` the next one begins.
 */
export type Phase =
  | 'idle'
  | 'scanning'
  | 'preparing'
  | 'briefing'
  | 'countdown'
  | 'running'
  | 'paused'
  | 'ending'
  | 'ended';

/** One step of a start. Resolves with what keeps the lesson from starting, in the person's language. */
export type Step = (run: AbortSignal) => Promise<string | void>;

/** The start has the screen: nothing but a cancel is possible. */
export const isPreparing = (phase: Phase) => phase === 'preparing' || phase === 'briefing' || phase === 'countdown';

/** There is something to end, and to keep. */
export const isTraining = (phase: Phase) => phase === 'running' || phase === 'paused';

export const showsHud = (phase: Phase) => isPreparing(phase) || isTraining(phase);

/** The number of players and the like can't be changed now. */
export const isLocked = (phase: Phase) => showsHud(phase) || phase === 'ending';
