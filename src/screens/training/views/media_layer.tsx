import { useComputed } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import { resolveCameraDisplayMetrics } from '../../../detection/camera_display_metrics';
import { translate } from '../../../l10n/translate';
import { useSize } from '../../shared/use_size';
import { showsHud } from '../phase';
import { formOf } from '../seen_people';
import type { TrainingParts } from '../training_controller';
import { CameraBadges, CameraSight } from './camera_sight';
import { MediaWindow } from './media_window';
import { VideoSight } from './video_sight';
import css from './media_layer.module.css';

interface Props {
  training: TrainingParts;
  isReportLoading: boolean | undefined;
  children: ComponentChildren;
}

const widthBesideHud = 180;
const ratioBesideHud = 1.8;

/**
 * The lesson's video and the person's camera: one large, the other small above it, and what is given between the two.
 * Both stay where they are in the page when they change places, so that the video plays on.
 */
export function MediaLayer({ training, isReportLoading, children }: Props) {
  const { flow, video, camera, mainView } = training;
  const [room, screen = { width: 0, height: 0 }] = useSize();
  const form = useComputed(() => formOf(training));
  const { service } = camera;
  const phase = flow.phase.value;
  const isCameraLarge = mainView.isCameraLarge.value;
  const isBesideHud = showsHud(phase);

  const metrics = resolveCameraDisplayMetrics({
    screen,
    cameraAspectRatio: service.aspectRatio,
    isVideoFullScreen: true,
  });
  const shared = {
    isBesideHud,
    width: isBesideHud ? widthBesideHud : metrics.pipWidth,
    onSwap: mainView.swap,
  };
  // What then lies above covers the whole screen, but a keyboard would still find the buttons below.
  const isCovered = isReportLoading || phase === 'scanning' || phase === 'preparing' || phase === 'briefing';
  const hasCamera = !service.isClosed || service.errorMessage !== undefined;
  const isCameraSmall = hasCamera && (isBesideHud || (phase === 'idle' && camera.isSkeletonShown.value));
  return (
    <div ref={room} class={css.layer} inert={isCovered}>
      {(!isCameraLarge || video.state.value === 'ready') && (
        <MediaWindow
          {...shared}
          isLarge={!isCameraLarge}
          aspectRatio={video.session.value?.aspectRatio}
          details={
            <p class={css.caption}>{translate(mainView.correction.value ? 'coachDemoAside' : 'referenceVideo')}</p>
          }
        >
          <VideoSight video={video} />
        </MediaWindow>
      )}
      {(isCameraLarge || isCameraSmall) && (
        <MediaWindow
          {...shared}
          isLarge={isCameraLarge}
          aspectRatio={isBesideHud ? ratioBesideHud : metrics.aspectRatio}
          form={isCameraLarge && !isBesideHud ? undefined : form.value}
          details={service.isInitialized && <CameraBadges key={service.lensDirection} training={training} />}
        >
          <CameraSight training={training} />
        </MediaWindow>
      )}
      {children}
    </div>
  );
}
