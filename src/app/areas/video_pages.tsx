import { webClock } from '../../platform/web/clock';
import type { RouteProps } from '../../platform/web/stage';
import { VideoController } from '../../screens/media/video_controller';
import { VideoPage } from '../../screens/media/video_page';
import { poseVideos, videoCache } from '../training_services';
import { useController } from '../use_controller';

export const Video = ({ route }: RouteProps<'/video'>) => (
  <VideoPage video={useController(() => new VideoController(route, videoCache, poseVideos, webClock))} />
);
