import { translate } from '../../l10n/translate';
import css from './network_err_view.module.css';

/** Takes the place of every tab while the phone has no connection. */
export const NetworkErrView = () => (
  <div class={css.view} role="status">
    <img src="/assets/img/main_network_error.png" alt="" />
    <p>{translate('networkUnavailable')}</p>
  </div>
);
