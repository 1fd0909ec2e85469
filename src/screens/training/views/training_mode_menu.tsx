import type { ReadonlySignal } from '@preact/signals';
import { useState } from 'preact/hooks';
import { translate } from '../../../l10n/translate';
import { type FollowAlongTrainingMode, followAlongTrainingModes } from '../../../pose/follow_along_training_mode';
import { TintedIcon } from '../../../ui/tinted_icon';
import { isLocked, type Phase } from '../phase';
import type { TrainingCamera } from '../training_camera';
import css from './training_mode_menu.module.css';

const modes = Object.keys(followAlongTrainingModes) as FollowAlongTrainingMode[];
const nameOf = (mode: FollowAlongTrainingMode) => translate(followAlongTrainingModes[mode].labelKey);

/** How many people train. The browser's own menu would lie across a page that is turned. */
export function TrainingModeMenu({ camera, phase }: { camera: TrainingCamera; phase: ReadonlySignal<Phase> }) {
  const [isOpen, setOpen] = useState(false);
  const mode = camera.mode.value;
  const choose = (next: FollowAlongTrainingMode) => {
    camera.setMode(next);
    setOpen(false);
  };
  const closeOnLeaving = ({ currentTarget, relatedTarget }: FocusEvent) => {
    if (!(currentTarget as Element).contains(relatedTarget as Element | null)) setOpen(false);
  };
  return (
    <div class={css.menu} onFocusOut={closeOnLeaving} onKeyDown={({ key }) => key === 'Escape' && setOpen(false)}>
      <small>{translate('trainingModeLabel')}</small>
      <button
        type="button"
        class={css.current}
        disabled={isLocked(phase.value)}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {nameOf(mode)}
        <TintedIcon name="ui_back" size="12px" class={css.arrow} />
      </button>
      {isOpen && (
        <div class={css.choices} role="menu">
          {modes.map((one) => (
            <button
              key={one}
              type="button"
              role="menuitemradio"
              aria-checked={one === mode}
              onClick={() => choose(one)}
            >
              {nameOf(one)}
              {one === mode && <TintedIcon name="ui_check" size="16px" />}
            </button>
          ))}
        </div>
      )}
    </div>
  );
}
