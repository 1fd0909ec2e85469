import { useSignal } from '@preact/signals';
import { useContext } from 'preact/hooks';
import { locale, translate } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { KButton } from '../ko_button';
import { openLegalPage } from '../legal_pages';
import { Surroundings } from '../surroundings';
import { TintedIcon } from '../tinted_icon';
import css from './privacy_policy_dialog.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** True after "agree". Everything else counts as "later". */
    PrivacyPolicyDialog: { out: boolean };
  }
}

const features = [
  { icon: 'ui_trophy', title: 'aiCompareScoreTitle', body: 'aiCompareScoreBody' },
  { icon: 'ui_walk', title: 'aiCompareStepsTitle', body: 'aiCompareStepsBody' },
  { icon: 'ui_lock', title: 'aiCompareLocalTitle', body: 'aiCompareLocalBody' },
] as const;

/** Asks before the first use of camera and motion sensors. */
export function PrivacyPolicyDialog({ route }: { route: Route<'PrivacyPolicyDialog'> }) {
  const { navigator } = useContext(Surroundings);
  const agreed = useSignal(false);
  return (
    <section class={css.sheet} role="dialog" aria-modal aria-label={translate('aiCompareConsentTitle')}>
      <h2>{translate('aiCompareConsentTitle')}</h2>
      <p>{translate('aiCompareConsentIntro')}</p>
      {features.map(({ icon, title, body }) => (
        <div key={icon} class={css.feature}>
          <div class={css.icon}>
            <TintedIcon name={icon} />
          </div>
          <strong>{translate(title)}</strong>
          <p>{translate(body)}</p>
        </div>
      ))}
      <div class={css.warning}>
        <TintedIcon name="ui_warning" size={48} />
        <p>{translate('aiCompareLocalWarn')}</p>
      </div>
      <label class={css.consent}>
        <input type="checkbox" checked={agreed} onChange={(event) => (agreed.value = event.currentTarget.checked)} />
        <span>
          {translate('aiCompareConsentRead')}
          <button type="button" onClick={() => openLegalPage(navigator, 'privacyPolicy')}>
            {translate('aiComparePrivacyLink')}
          </button>
          {locale.value.startsWith('zh') ? '与' : ` ${translate('and')} `}
          <button type="button" onClick={() => openLegalPage(navigator, 'termOfService')}>
            {translate('aiCompareTermsLink')}
          </button>
          {translate('aiCompareConsentTail')}
        </span>
      </label>
      <div class={css.answers}>
        <KButton.nomal height={126} radius={63} disabled={!agreed.value} onClick={() => route.close(true)}>
          {translate('aiCompareEnable')}
        </KButton.nomal>
        <button type="button" class={css.later} onClick={() => route.close(false)}>
          {translate('aiCompareLater')}
        </button>
      </div>
      <small>{translate('aiCompareFootnote')}</small>
    </section>
  );
}
