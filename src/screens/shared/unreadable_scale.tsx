import { translate } from '../../l10n/translate';
import { CustomAppBar } from '../../ui/custom_app_bar';
import css from './unreadable_scale.module.css';

/** In the place of the pages about the body scale, where nothing can read it */
export const UnreadableScale = ({ title }: { title: string }) => (
  <div class={css.page}>
    <CustomAppBar title={title} />
    <main>
      <img src="/assets/img/icon_product_9.png" alt="" />
      <p>{translate('scaleUnreadable')}</p>
    </main>
  </div>
);
