import { Broadcast } from './broadcast';

/**
 * Tells that a part of the app's own code or data can't be fetched: the connection broke, or a new version took its
 * place. `app/new_version.ts` then looks for that.
 */
export const missingCode = new Broadcast<void>();
