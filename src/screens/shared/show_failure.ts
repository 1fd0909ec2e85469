import { isUntold, type Failure } from '../../backend/reply';
import { showToast } from '../../ui/toast';

/** Tells the person why the backend said no, unless they know. */
export function showFailure(failure: Failure, gravity?: 'center') {
  if (isUntold(failure)) showToast(failure.message, gravity);
}
