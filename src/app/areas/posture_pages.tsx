import { RedeemNet } from '../../backend/redeem_net';
import { CameraService } from '../../detection/camera_service';
import { PosePreviewController } from '../../detection/pose_preview_controller';
import { webAppLifecycle } from '../../platform/web/app_lifecycle';
import { webCameras } from '../../platform/web/camera';
import { webClock } from '../../platform/web/clock';
import { PostureBaselineController } from '../../screens/posture/posture_baseline_controller';
import { PostureBaselinePage } from '../../screens/posture/posture_baseline_page';
import { PostureRun } from '../../screens/posture/posture_run';
import { services } from '../services';
import { detection } from '../training_services';
import { useController } from '../use_controller';

export function PostureBaseline() {
  const posture = useController(() => {
    const { client, storage, user } = services;
    const camera = new CameraService(webCameras, storage);
    const run = new PostureRun(camera, new PosePreviewController(detection, camera, webClock), detection, webClock);
    return new PostureBaselineController(run, new RedeemNet(client), user, webClock, webAppLifecycle);
  });
  return <PostureBaselinePage posture={posture} />;
}
