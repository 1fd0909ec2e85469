import { makeSpeech } from '../../src/app/speech';
import { spokenLines as cache } from '../../src/app/training_caches';
import { loadTexts } from '../../src/l10n/translate';
import { WebAudioPlayer } from '../../src/platform/web/audio_player';
import { webClock } from '../../src/platform/web/clock';
import { runOwnCodeOnly } from '../../src/platform/web/own_code';
import { WebSoundPlayer } from '../../src/platform/web/sound_player';
import { CoachingSpeechService } from '../../src/speech/coaching_speech_service';

/** The app's speech without the app around it, and the players below it. */
async function openCoach() {
  runOwnCodeOnly(); // As the app does: the voice's engine must start all the same.
  await loadTexts('zh-CN');
  const { voice } = makeSpeech({ fetch: (address) => fetch(`/${address}`), minimumBytes: () => 1 });
  const speech = new CoachingSpeechService(voice, cache, webClock);
  return { voice, cache, speech, sound: new WebSoundPlayer(), music: new WebAudioPlayer() };
}

declare global {
  var coach: Awaited<ReturnType<typeof openCoach>>;
}
globalThis.coach = await openCoach();
