import { translate } from '../../l10n/translate';
import { CustomAppBar } from '../../ui/custom_app_bar';
import css from './scale_needs_phone_app.module.css';

/** In the place of the pages about the body scale, where nothing can read it */
export const ScaleNeedsPhoneApp = ({ title }: { title: string }) => (
  <div class={css.page}>
    <CustomAppBar title={title} />
    <main>
      <img src="/assets/img/icon_product_9.png" alt="" />
      <p>{translate('scaleNeedsPhoneApp')}</p>
    </main>
  </div>
);
