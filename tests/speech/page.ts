import { makeSpeech } from '../../src/app/speech';
import { loadTable } from '../../src/l10n/translate';
import { WebAudioPlayer } from '../../src/platform/web/audio_player';
import { webClock } from '../../src/platform/web/clock';
import { CoachingSpeechService } from '../../src/speech/coaching_speech_service';

/** The app's speech without the app around it, and a player for music. */
async function openCoach() {
  await loadTable('zh-CN');
  const { voice, cache } = makeSpeech({ fetch: (address) => fetch(`/${address}`), minimumBytes: () => 1 });
  return { voice, cache, speech: new CoachingSpeechService(voice, cache, webClock), music: new WebAudioPlayer() };
}

declare global {
  var coach: Awaited<ReturnType<typeof openCoach>>;
}
globalThis.coach = await openCoach();
