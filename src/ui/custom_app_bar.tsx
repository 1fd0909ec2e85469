import type { ComponentChildren } from 'preact';
import { useContext } from 'preact/hooks';
import { translate } from '../l10n/translate';
import { Surroundings } from './surroundings';
import { TintedIcon } from './tinted_icon';
import css from './custom_app_bar.module.css';

interface Props {
  /** Takes the place of the back arrow, but goes back like it. */
  leading?: ComponentChildren;
  /** What a tap on `leading` does instead of going back. */
  backCallback?: () => void;
  title?: ComponentChildren;
  actions?: ComponentChildren;
  /** At the very end, after the actions. */
  trailing?: ComponentChildren;
  centerTitle?: boolean;
}

export function CustomAppBar({ leading, backCallback, title, actions, trailing, centerTitle }: Props) {
  const { navigator } = useContext(Surroundings);
  return (
    <header class={`${css.bar} ${centerTitle ? css.centred : ''}`}>
      <button
        type="button"
        class={css.leading}
        aria-label={translate('back')}
        onClick={backCallback ?? (() => navigator.back())}
      >
        {leading ?? <TintedIcon name="ui_back" />}
      </button>
      {title && <h1 class={css.title}>{title}</h1>}
      <div class={css.end}>
        {actions}
        {trailing}
      </div>
    </header>
  );
}
