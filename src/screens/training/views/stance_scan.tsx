import { translate, translateWithParams } from '../../../l10n/translate';
import { TintedIcon } from '../../../ui/tinted_icon';
import { CameraPreview } from '../../shared/camera_preview';
import type { TrainingParts } from '../training_controller';
import css from './stance_scan.module.css';

/** Shows the person how to stand so that the camera sees all of them. */
export function StanceScan({ training: { camera, engine } }: { training: TrainingParts }) {
  const { controller, aspectRatio } = camera.service;
  const isWhole = camera.isWholeBody.value;
  const isInPlace = isWhole || camera.isPartEnough.value;
  // On a slow connection the detector may still load for minutes. Until then it sees nobody, however far they step back.
  const title = engine.isReady ? 'stanceTitle' : 'preparingFollowAlongEngine';
  return (
    <section class={css.scan} data-in-place={isInPlace}>
      <div class={css.viewport} style={{ '--ratio': controller ? aspectRatio : 16 / 9 }}>
        <div class={css.picture}>
          {controller && <CameraPreview camera={controller} />}
          {!isInPlace && <i class={css.line} />}
        </div>
        <svg aria-hidden="true">
          <rect />
        </svg>
      </div>
      <header>
        <h1>{translate(isInPlace && !isWhole ? 'prepareDefault' : title)}</h1>
        <p role="status">{translate(isInPlace ? 'stanceHold' : 'stanceStepIn')}</p>
      </header>
      <p class={css.count}>{translateWithParams('stanceCount', { count: camera.landmarksInSight.value })}</p>
      {isWhole && <p class={css.locked}>{translate('stanceLocked')}</p>}
      <button type="button" aria-label={translate('switchCamera')} onClick={camera.switchLens}>
        <TintedIcon name="ui_switch_camera" size={84} />
      </button>
      <button type="button" aria-label={translate('close')} onClick={camera.skipScan}>
        <TintedIcon name="ui_close" size={84} />
      </button>
    </section>
  );
}
