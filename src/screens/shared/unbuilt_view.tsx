import { translate } from '../../l10n/translate';
import { TintedIcon } from '../../ui/tinted_icon';
import css from './unbuilt_view.module.css';

/** Says that an area of the app is still to come. */
export const UnbuiltView = () => (
  <p class={css.view}>
    <TintedIcon name="ui_walk" size={120} class={css.icon} />
    {translate('areaNotBuilt')}
  </p>
);
