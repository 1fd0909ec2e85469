import { PoseDetectionService } from '../detection/pose_detection_service';
import { logError } from '../platform/log';
import { SherpaMatchaTtsService } from '../speech/sherpa_matcha_tts_service';
import { registry } from './start_up';
import './training_services';

/** Starts the detector and then the voice, which both take seconds, before anyone asks for them. */
export async function warmUpEngines() {
  try {
    await registry.find(PoseDetectionService).ensureInitialized();
    await registry.find(SherpaMatchaTtsService).ensureReady();
  } catch (error) {
    logError('Warmup', error); // Whoever needs the detector tries again.
  }
}
