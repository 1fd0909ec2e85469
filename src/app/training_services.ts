import { PoseDetectionService } from '../detection/pose_detection_service';
import { PoseVideos } from '../detection/pose_video_session';
import { VideoCacheService } from '../detection/video_cache_service';
import { Caches } from '../platform/caches';
import { webClock } from '../platform/web/clock';
import { webFiles } from '../platform/web/files';
import { webHashedWrite } from '../platform/web/hashed_write';
import { WebPoseDetector } from '../platform/web/pose_detector';
import { webRecordBox } from '../platform/web/record_box';
import { openWebVideoPlayer } from '../platform/web/video_player';
import { webVideoStills } from '../platform/web/video_stills';
import { CourseKnowledgeBaseCatalog } from '../pose/course_knowledge_base_catalog';
import { LocalCoachingCopy } from '../pose/local_coaching_copy';
import { TrainingHistoryStore } from '../report/training_history_store';
import { SherpaMatchaTtsService } from '../speech/sherpa_matcha_tts_service';
import { SystemCoachingTtsWarmup } from '../speech/system_coaching_tts';
import { TtsAudioCache } from '../speech/tts_audio_cache';
import { UserStore } from '../stores/user_store';
import { onShutDown } from './shut_down';
import { makeSpeech } from './speech';
import { registry } from './start_up';

/**
 * What training needs for the whole run. It is far too much for the first screen: the areas that train or show reports
 * import this file, and with it their code arrives. Each service is made when it is first looked for.
 */
registry.lazyPut(PoseDetectionService, () => {
  const detection = new PoseDetectionService(() => new WebPoseDetector(webVideoStills), webClock);
  onShutDown('pose', () => detection.release());
  return detection;
});
registry.lazyPut(PoseVideos, () => new PoseVideos(openWebVideoPlayer, webClock));
const videos = new VideoCacheService(webFiles, webHashedWrite, webClock);
registry.lazyPut(VideoCacheService, () => videos);
registry.find(Caches).add('reference videos', videos);
registry.lazyPut(
  TrainingHistoryStore,
  () => new TrainingHistoryStore(webRecordBox('training_history'), webFiles, webClock, registry.find(UserStore)),
);
registry.lazyPut(LocalCoachingCopy, () => new LocalCoachingCopy());
registry.lazyPut(
  CourseKnowledgeBaseCatalog,
  () => new CourseKnowledgeBaseCatalog(async (path) => (await fetch(`/${path}`)).text()),
);

const { voice, cache, warmup } = makeSpeech();
registry.lazyPut(SherpaMatchaTtsService, () => voice);
registry.lazyPut(TtsAudioCache, () => cache);
registry.find(Caches).add('spoken lines', cache);
registry.lazyPut(SystemCoachingTtsWarmup, () => warmup);
onShutDown('tts', () => voice.disposeEngine());
