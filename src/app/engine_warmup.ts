import { logError } from '../platform/log';
import { detection, voice } from './training_services';

/** Starts the detector and then the voice, which both take seconds, before anyone asks for them. */
export async function warmUpEngines() {
  try {
    await detection.ensureInitialized();
    await voice.install();
  } catch (error) {
    logError('Warmup', error); // Whoever needs the detector tries again.
  }
}
