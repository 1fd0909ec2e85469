import { PoseVideos } from '../../detection/pose_video_session';
import { webClock as clock } from '../../platform/web/clock';
import type { RouteProps } from '../../platform/web/stage';
import { openWebVideoPlayer } from '../../platform/web/video_player';
import { CustomSportDialog } from '../../screens/statistics/custom_sport_dialog';
import { LLSportDialog } from '../../screens/statistics/ll_sport_dialog';
import { QX47PauseDialog } from '../../screens/statistics/qx47_pause_dialog';
import { RestCountdown } from '../../screens/statistics/rest_countdown';
import { UnpackingVideo } from '../../screens/statistics/unpacking_video';
import { UnpackingVideoDialog } from '../../screens/statistics/unpacking_video_dialog';
import { useController } from '../use_controller';
import { usePosterSharing } from './use_poster_sharing';

export { LooperTimesDialog } from '../../screens/statistics/looper_times_dialog';
export { QX47GroupSettingDialog } from '../../screens/statistics/qx47_group_setting_dialog';

export const CustomSport = ({ route }: RouteProps<'CustomSportDialog'>) => (
  <CustomSportDialog route={route} sharing={usePosterSharing()} />
);

export const LLSport = ({ route }: RouteProps<'LLSportDialog'>) => <LLSportDialog route={route} now={clock.now()} />;

export function QX47Pause({ route }: RouteProps<'QX47PauseDialog'>) {
  const rest = useController(() => new RestCountdown(route.arguments.restSeconds, () => route.close(true), clock));
  return <QX47PauseDialog route={route} rest={rest} />;
}

export function Unpacking({ route }: RouteProps<'UnpackingVideoDialog'>) {
  const video = useController(() => new UnpackingVideo(new PoseVideos(openWebVideoPlayer, clock), clock));
  return <UnpackingVideoDialog route={route} video={video} />;
}
