import { PoseVideos } from '../../detection/pose_video_session';
import type { FakeClock } from '../../platform/fake/clock';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import { MemoryFiles } from '../../platform/fake/memory_files';
import { FakeVideoPlayers } from '../../platform/fake/video_player';
import { CoachingSpeechService } from '../../speech/coaching_speech_service';
import { StandInEngine } from '../../speech/stand_in_engine.fixture';
import { TtsAudioCache } from '../../speech/tts_audio_cache';
import { LessonVideo } from './lesson_video';

/** A lesson's video of a minute, and the voice that speaks over it. */
export async function lessonOnShow(clock: FakeClock) {
  const players = new FakeVideoPlayers();
  const lesson = { videoUrl: 'https://host/a.mp4', id: 'C01-L7', videoMd5: undefined };
  const data = { path: 'a.mp4', md5: '', size: 1, fromCache: true };
  const download = { getOrDownload: async () => ({ ok: true, data }) as const };
  const video = new LessonVideo(lesson, download, new PoseVideos(players.open, clock), clock);
  await video.load();

  const voice = new StandInEngine();
  const cache = new TtsAudioCache({ disk: new MemoryDisk(), files: new MemoryFiles(), clock });
  return { video, player: players.opened[0]!, voice, cache, speech: new CoachingSpeechService(voice, cache, clock) };
}
