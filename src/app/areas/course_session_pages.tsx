import { useSignalEffect } from '@preact/signals';
import { webAppLifecycle as lifecycle } from '../../platform/web/app_lifecycle';
import { WebAudioPlayer } from '../../platform/web/audio_player';
import { webClock as clock } from '../../platform/web/clock';
import { webMediaKeys as mediaKeys } from '../../platform/web/media_keys';
import { WebSoundPlayer } from '../../platform/web/sound_player';
import type { RouteProps } from '../../platform/web/stage';
import { openWebVideoPlayer as openVideo } from '../../platform/web/video_player';
import { CourseTrainResultPage } from '../../screens/courses/course_train_result_page';
import { CourseVideoController } from '../../screens/courses/course_video_controller';
import { CourseVideoPage } from '../../screens/courses/course_video_page';
import { SessionSounds } from '../../screens/courses/session_sounds';
import { devicesStore } from '../device_services';
import { services } from '../services';
import { useController } from '../use_controller';
import { courseTraining } from './course_training';
import { usePosterSharing } from './use_poster_sharing';

export { CourseShareDialog } from '../../screens/courses/course_share_dialog';

const newSounds = () =>
  new SessionSounds({ countDown: new WebSoundPlayer(), go: new WebSoundPlayer(), music: new WebAudioPlayer() }, clock);

export function CourseVideo({ route }: RouteProps<'/course_video'>) {
  const { user } = services;
  const session = useController(
    () => new CourseVideoController({ route, lifecycle, mediaKeys, openVideo, sounds: newSounds(), user, clock }),
  );
  useSignalEffect(() => courseTraining.noteDone(session.trained.value));
  return <CourseVideoPage session={session} />;
}

export const CourseTrainResult = ({ route }: RouteProps<'/course_train_result'>) => (
  <CourseTrainResultPage
    route={route}
    sharing={usePosterSharing()}
    user={services.user.userData.value}
    deviceCategory={devicesStore.currentDeviceCategory}
  />
);
