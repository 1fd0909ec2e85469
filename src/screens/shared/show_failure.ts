import type { Failure } from '../../backend/reply';
import { showToast } from '../../ui/toast';

/** Tells the person why the backend said no. Of lost connections and ended sessions they have heard by then. */
export function showFailure({ why, message }: Failure, gravity?: 'center') {
  if (why === 'refused' || why === 'unreadable') showToast(message, gravity);
}
