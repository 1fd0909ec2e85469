import { translate } from '../../l10n/translate';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { KButton } from '../../ui/ko_button';
import { KoTextFiled } from '../../ui/ko_text_filed';
import { TintedIcon } from '../../ui/tinted_icon';
import type { FeekbackController } from './feekback_controller';
import { FeekbackTypes } from './feekback_types';
import css from './feekback_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/feekback': object;
  }
}

export const FeekBackPage = ({ feekback }: { feekback: FeekbackController }) => (
  <div class={css.page}>
    <CustomAppBar
      title={translate('opinionsAndFeedback')}
      trailing={
        <button
          type="button"
          class={css.history}
          aria-label={translate('feedbackRecord')}
          onClick={feekback.toFeeckbackList}
        >
          <TintedIcon name="history" size={72} />
        </button>
      }
    />
    <main class={css.form}>
      <h2>
        {translate('feedbackType')}
        <sup aria-hidden>★</sup>
      </h2>
      <FeekbackTypes chosen={feekback.selectedType.value} onChoose={feekback.select} />
      <div class={css.message}>
        <KoTextFiled.nomal2
          value={feekback.content}
          hint={translate('enterFeedback')}
          maxLength={500}
          maxLines={1000}
          height={520}
        />
      </div>
      <h2>{translate('contactDetails')}</h2>
      <div class={css.field}>
        <KoTextFiled.nomal2
          value={feekback.name}
          hint={translate('contactName')}
          maxLength={11}
          height={120}
          autocomplete="name"
        />
      </div>
      <div class={css.field}>
        <KoTextFiled.nomal2
          value={feekback.phone}
          hint={translate('contactPhone')}
          maxLength={11}
          height={120}
          inputMode="tel"
          autocomplete="tel-national"
        />
      </div>
    </main>
    <footer>
      <KButton.nomal height={132} radius={66} busy={feekback.sending.isBusy} onClick={feekback.submit}>
        {translate('submit')}
      </KButton.nomal>
    </footer>
  </div>
);
