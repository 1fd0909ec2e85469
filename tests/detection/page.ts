import { CameraService } from '../../src/detection/camera_service';
import { DetectionEngine } from '../../src/detection/detection_engine';
import { MultiPlayerPreviewScorer } from '../../src/detection/multi_player_preview_scorer';
import { PoseDetectionService } from '../../src/detection/pose_detection_service';
import { PosePreviewController } from '../../src/detection/pose_preview_controller';
import { PoseVideos } from '../../src/detection/pose_video_session';
import { loadTexts } from '../../src/l10n/translate';
import type { Cameras } from '../../src/platform/camera';
import { StorageService } from '../../src/platform/storage_service';
import { webCameras } from '../../src/platform/web/camera';
import { webClock } from '../../src/platform/web/clock';
import { webFiles } from '../../src/platform/web/files';
import { WebPoseDetector } from '../../src/platform/web/pose_detector';
import { openWebVideoPlayer } from '../../src/platform/web/video_player';
import { webVideoStills } from '../../src/platform/web/video_stills';
import { LocalCoachingCopy } from '../../src/pose/coach/local_coaching_copy';
import { UnifiedPoseComparison } from '../../src/pose/compare/unified_pose_comparison';

await loadTexts('zh-CN');
const storage = await StorageService.open({ readAll: async () => new Map(), write: async () => {} });
const copy = new LocalCoachingCopy();
const service = new PoseDetectionService(() => new WebPoseDetector(webVideoStills), webClock);
/** While it is held, the camera shows the same picture: the person stands still. */
const picture = { isHeld: false };
const cameras: Cameras = {
  ...webCameras,
  async open(wanted) {
    const camera = await webCameras.open(wanted);
    if (typeof camera === 'string') return camera;
    const { watch } = camera;
    let held: VideoFrame | undefined;
    camera.watch = (onImage) =>
      watch((image) => {
        held = picture.isHeld ? (held ?? copyOf(image)) : undefined;
        onImage(held ?? image);
      });
    return camera;
  },
};

/** With pixels of its own: a camera has room for a few pictures only. */
function copyOf(image: VideoFrame) {
  const canvas = new OffscreenCanvas(image.displayWidth, image.displayHeight);
  canvas.getContext('2d')!.drawImage(image, 0, 0);
  return new VideoFrame(canvas, { timestamp: 0 });
}

const newCamera = () => new CameraService(cameras, storage);
const newPreview = (camera: CameraService) => new PosePreviewController(service, camera, webClock);

/** The demo lesson, which `openLesson` has put there, in sight as on the training screen. */
async function openLessonVideo() {
  const video = await new PoseVideos(openWebVideoPlayer, webClock).openLocal('lesson.mp4');
  document.body.append(video.player.element);
  return video;
}

const detection = {
  service,
  newCamera,
  newPreview,
  newEngine: (camera: CameraService) => new DetectionEngine(service, camera, copy, webClock),
  newScorer: (engine: DetectionEngine) =>
    new MultiPlayerPreviewScorer(engine.poseAssigner, new UnifiedPoseComparison(copy), (slot) => `P${slot + 1}`),
  picture,
  files: webFiles,
  openLessonVideo,
};

declare global {
  interface Window {
    detection: typeof detection;
  }
}
window.detection = detection;
