import { VideoCacheService } from '../detection/video_cache_service';
import { webClock } from '../platform/web/clock';
import { indexedDb } from '../platform/web/disk';
import { webFiles } from '../platform/web/files';
import { webHashedWrite } from '../platform/web/hashed_write';
import { TtsAudioCache } from '../speech/tts_audio_cache';

/** What trainings leave on the phone. It can be counted and cleared without all the code that trains. */
export const videoCache = new VideoCacheService(webFiles, webHashedWrite, webClock);
export const spokenLines = new TtsAudioCache({ disk: indexedDb('tts_audio_cache'), files: webFiles, clock: webClock });
