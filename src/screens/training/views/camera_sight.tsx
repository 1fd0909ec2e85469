import { useComputed } from '@preact/signals';
import type { CameraService } from '../../../detection/camera_service';
import { translate } from '../../../l10n/translate';
import { countKeyLandmarks } from '../../../pose/compare/body_checks';
import { CameraPreview } from '../../shared/camera_preview';
import { ContainMediaView } from '../../shared/contain_media_view';
import { markedPeople, peopleInSight } from '../seen_people';
import type { TrainingParts } from '../training_controller';
import css from './camera_sight.module.css';

/** What the camera sees, with dots on the joints of the people in it. */
export function CameraSight({ training }: { training: TrainingParts }) {
  const { service } = training.camera;
  const { controller, aspectRatio } = service;
  if (!controller) return <NoPicture service={service} />;
  const people = markedPeople(training);
  return (
    <ContainMediaView
      sourceSize={people.find(Boolean)?.imageSize ?? { width: aspectRatio, height: 1 }}
      fit="contain"
      people={people}
      mirror={controller.lens === 'front'}
    >
      <CameraPreview camera={controller} />
    </ContainMediaView>
  );
}

/** Says that the camera works, then shrinks to a dot; and how much of the first person is in sight. */
export function CameraBadges({ training }: { training: TrainingParts }) {
  const inSight = useComputed(() => countKeyLandmarks(peopleInSight(training)[0]?.landmarks ?? []));
  return (
    <>
      <p class={css.ready}>
        <span>Camera Ready</span>
      </p>
      <p class={css.keyPoints}>
        <b>{inSight}</b>
        /17 KEYPOINTS
      </p>
    </>
  );
}

function NoPicture({ service }: { service: CameraService }) {
  const { errorMessage, isInitializing } = service;
  if (errorMessage) return <p class={css.error}>{errorMessage}</p>;
  return <CameraSilhouettePlaceholder caption={translate(isInitializing ? 'openingCamera' : 'cameraNotEnabled')} />;
}

const CameraSilhouettePlaceholder = ({ caption }: { caption: string }) => (
  <div class={css.silhouette}>
    <svg viewBox="0 0 100 100" aria-hidden="true">
      <circle cx="50" cy="9.9" r="8.4" />
      <rect x="39.5" y="21.3" width="21" height="45.6" rx="4.6" />
      <path d="M43.2 24.3 22.6 47.9M56.8 24.3 77.4 47.9M44.7 66.9 35.6 96.5M55.3 66.9 64.4 96.5" />
    </svg>
    <p>{caption}</p>
  </div>
);
