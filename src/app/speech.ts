import { webAudioSession } from '../platform/web/audio_session';
import { webClock } from '../platform/web/clock';
import { webFiles } from '../platform/web/files';
import { WebSoundPlayer } from '../platform/web/sound_player';
import { webSystemVoice } from '../platform/web/system_voice';
import { MatchaTtsAssetLoader, noVoice, realVoice } from '../speech/matcha_tts_asset_loader';
import { MatchaTtsIsolateEngine } from '../speech/matcha_tts_isolate_engine';
import { SherpaMatchaTtsService } from '../speech/sherpa_matcha_tts_service';
import { SystemCoachingTtsWarmup } from '../speech/system_coaching_tts';
import { spokenLines } from './training_caches';

/** The coach's voice and what makes its lines ready. One of each serves the whole app. */
export function makeSpeech(source = import.meta.env.HAS_VOICE ? realVoice : noVoice) {
  const newWorker = () => new Worker(new URL('../speech/matcha_tts_worker.ts', import.meta.url), { type: 'module' });
  const voice = new SherpaMatchaTtsService({
    assets: new MatchaTtsAssetLoader(webFiles, webClock, source),
    engine: new MatchaTtsIsolateEngine(newWorker, webClock),
    systemVoice: webSystemVoice,
    player: new WebSoundPlayer(),
    session: webAudioSession,
    files: webFiles,
    clock: webClock,
  });
  return { voice, warmup: new SystemCoachingTtsWarmup(spokenLines) };
}
