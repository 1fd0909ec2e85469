import { RedeemNet } from '../backend/redeem_net';
import { PoseDetectionService } from '../detection/pose_detection_service';
import { PoseVideos } from '../detection/pose_video_session';
import { webClock } from '../platform/web/clock';
import { webFiles } from '../platform/web/files';
import { WebPoseDetector } from '../platform/web/pose_detector';
import { webRecordBox } from '../platform/web/record_box';
import { openWebVideoPlayer } from '../platform/web/video_player';
import { webVideoStills } from '../platform/web/video_stills';
import { LocalCoachingCopy } from '../pose/coach/local_coaching_copy';
import { CourseKnowledgeBaseCatalog } from '../pose/course/course_knowledge_base_catalog';
import { ReportUploads } from '../report/report_uploads';
import { TrainingHistoryStore } from '../report/training_history_store';
import { sender, services } from './services';
import { onShutDown } from './shut_down';
import { makeSpeech } from './speech';

export { spokenLines, videoCache } from './training_caches';

/**
 * What training needs for the whole run. It is far too much for the first screen: the areas that train or show reports
 * import this file, and with it their code arrives.
 */
export const detection = new PoseDetectionService(() => new WebPoseDetector(webVideoStills), webClock);
export const poseVideos = new PoseVideos(openWebVideoPlayer, webClock);
export const trainingHistory = new TrainingHistoryStore(
  webRecordBox('training_history'),
  webFiles,
  webClock,
  services.user,
);
export const reportUploads = new ReportUploads(
  trainingHistory,
  new RedeemNet(services.client),
  services.storage,
  services.user,
  webClock,
);
trainingHistory.isUnsent = reportUploads.isUnsent;
reportUploads.onTaken = services.reportTaken.add;
sender.subscribe((userId) => void (userId !== null && reportUploads.sendUnsent()));
export const coachingCopy = new LocalCoachingCopy();
export const courseKnowledge = new CourseKnowledgeBaseCatalog(async (path) => (await fetch(`/${path}`)).text());
export const { voice, warmup: voiceWarmup } = makeSpeech();

onShutDown('pose', () => detection.release());
onShutDown('tts', () => voice.disposeEngine());
