import { type MessageKey, translate } from '../../../l10n/translate';
import { TintedIcon } from '../../../ui/tinted_icon';
import type { HudContent } from '../hud_content';
import { isPreparing, type Phase } from '../phase';
import css from './hud_toolbar.module.css';

/** What people do to the session while it runs. */
export const HudToolbar = ({ hud }: { hud: HudContent }) => {
  const [icon, label] = mainAction(hud.phase);
  return (
    <nav class={css.toolbar}>
      <BarButton icon={icon} caption={translate(label)} onTap={hud.isVideoReady ? hud.onToggle : undefined} />
      {hud.onEnd && <BarButton icon="ui_stop" caption={translate('endCoaching')} onTap={hud.onEnd} isDanger />}
      <BarButton
        icon="ui_switch_camera"
        caption={translate('hudCamera')}
        onTap={hud.isCameraBusy ? undefined : hud.onSwitchCamera}
        isBusy={hud.isCameraSwitching}
      />
    </nav>
  );
};

function mainAction(phase: Phase): [icon: string, label: MessageKey] {
  if (isPreparing(phase)) return ['ui_close', 'cancelPrepare'];
  return phase === 'running' ? ['ui_pause', 'pauseCoaching'] : ['ui_play', 'continueCoaching'];
}

interface ButtonProps {
  icon: string;
  caption: string;
  /** Missing while it can't be used. */
  onTap: (() => void) | undefined;
  isDanger?: boolean;
  isBusy?: boolean;
}

const BarButton = ({ icon, caption, onTap, isDanger = false, isBusy = false }: ButtonProps) => (
  <button type="button" class={css.button} data-danger={isDanger} aria-busy={isBusy} disabled={!onTap} onClick={onTap}>
    <span class={css.circle}>{isBusy ? <i class={css.spinner} /> : <TintedIcon name={icon} size="20px" />}</span>
    {caption}
  </button>
);
