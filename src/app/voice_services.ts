import { settings } from '../platform/settings';
import { webClock } from '../platform/web/clock';
import { openWebSocket } from '../platform/web/socket';
import { CorvelVoiceSessionApi } from '../voice/corvel_voice_session_api';
import { VoiceAssistantService } from '../voice/voice_assistant_service';
import { devicesStore } from './device_services';
import { services } from './services';
import { onShutDown } from './shut_down';

/** The coach's AI. Nobody asks it before a training has ended: the main page loads it once it has come to rest. */
export const voiceAssistant = new VoiceAssistantService({
  user: services.user,
  api: new CorvelVoiceSessionApi(openWebSocket, webClock, {
    host: settings.voiceHost,
    printsQuestions: settings.printsVoiceQuestions,
  }),
  devices: () => devicesStore.deviceList.map((row) => row.peek()),
  stopSpeaking: async () => (await import('./training_services')).voice.stop(),
  app: { id: settings.voiceAppId, version: settings.version },
  clock: webClock,
});
onShutDown('voice', () => {
  voiceAssistant.deactivate();
  voiceAssistant.releaseEngine();
});
