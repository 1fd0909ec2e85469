import { translate } from '../../../l10n/translate';
import { GlassSurface } from '../../../ui/glass_surface';
import { TintedIcon } from '../../../ui/tinted_icon';
import type { TrainingParts } from '../training_controller';
import css from './detection_control_bar.module.css';

/** Starts a session, and turns to the other camera before. During a session, the HUD has its own buttons. */
export function DetectionControlBar({ training: { flow, video, camera } }: { training: TrainingParts }) {
  const { isInitializing, isSwitching, lensDirection } = camera.service;
  const canSwitch = !isInitializing && !isSwitching && flow.phase.value !== 'ended'; // Then the camera is off.
  return (
    <div class={css.place}>
      <GlassSurface radius="28px" padding="6px" color="#12100f66" borderColor="#ff8b5133">
        <div class={css.bar}>
          <button type="button" class={css.primary} disabled={video.state.value !== 'ready'} onClick={flow.toggle}>
            <TintedIcon name="ui_play" size="20px" />
            {translate('startCoaching')}
          </button>
          <button
            type="button"
            class={css.lens}
            title={translate(lensDirection === 'back' ? 'backCamera' : 'frontCamera')}
            aria-label={translate('switchCamera')}
            disabled={!canSwitch}
            onClick={camera.switchLens}
          >
            <TintedIcon name={isSwitching ? 'ui_hourglass' : 'ui_switch_camera'} size="22px" />
          </button>
        </div>
      </GlassSurface>
    </div>
  );
}
