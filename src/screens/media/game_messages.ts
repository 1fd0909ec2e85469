import type { Locale } from '../../l10n/translate';

/**
 * What a game and the app tell each other. A game sits in a frame that reaches nothing of the app, neither its storage
 * nor the address it came from.
 */
export type FromGame =
  /** Its room has changed, or it has just begun: it needs to know where it is. */
  { kind: 'ready' } | { kind: 'quit' };

export interface ToGame {
  title: string;
  language: Locale;
  /** How far the page is turned on the phone, in degrees clockwise. The sensors don't turn with it. */
  turned: number;
}
