import { RedeemNet } from '../../backend/redeem_net';
import { RestClient } from '../../backend/rest_client';
import { CameraService } from '../../detection/camera_service';
import { PoseDetectionService } from '../../detection/pose_detection_service';
import { PosePreviewController } from '../../detection/pose_preview_controller';
import { StorageService } from '../../platform/storage_service';
import { webAppLifecycle } from '../../platform/web/app_lifecycle';
import { webCameras } from '../../platform/web/camera';
import { webClock } from '../../platform/web/clock';
import type { RouteProps } from '../../platform/web/stage';
import { PostureBaselineController } from '../../screens/posture/posture_baseline_controller';
import { PostureBaselinePage } from '../../screens/posture/posture_baseline_page';
import { PostureRun } from '../../screens/posture/posture_run';
import { UserStore } from '../../stores/user_store';
import { registry } from '../start_up';
import '../training_services';
import { useController } from '../use_controller';

export function PostureBaseline({ route }: RouteProps<'/posture_baseline'>) {
  const posture = useController(route, () => {
    const detection = registry.find(PoseDetectionService);
    const camera = new CameraService(webCameras, registry.find(StorageService));
    const run = new PostureRun(camera, new PosePreviewController(detection, camera, webClock), detection, webClock);
    const classroom = new RedeemNet(registry.find(RestClient));
    return new PostureBaselineController(run, classroom, registry.find(UserStore), webClock, webAppLifecycle);
  });
  return <PostureBaselinePage posture={posture} />;
}
