import { translate } from '../../l10n/translate';
import css from './network_err_view.module.css';

/** Fetched while there is still a connection. */
const picture = new Image();
picture.src = '/assets/img/main_network_error.png';

/** Takes the place of every tab while the phone has no connection. */
export const NetworkErrView = () => (
  <div class={css.view} role="status">
    <img src={picture.src} alt="" />
    <p>{translate('networkUnavailable')}</p>
  </div>
);
