import type { ReadonlySignal } from '@preact/signals';
import { useContext } from 'preact/hooks';
import { translate } from '../../l10n/translate';
import { openLegalPage } from '../../ui/legal_pages';
import { Surroundings } from '../../ui/surroundings';
import css from './consent.module.css';

interface Props {
  isAgree: ReadonlySignal<boolean>;
  onChange: () => void;
  /** What the link to the terms is called */
  terms: string;
}

export function Consent({ isAgree, onChange, terms }: Props) {
  const { navigator } = useContext(Surroundings);
  return (
    <label class={css.consent}>
      <input type="checkbox" checked={isAgree} onChange={onChange} />
      <span>
        {translate('agreeTip')}{' '}
        <button type="button" onClick={() => openLegalPage(navigator, 'termOfService')}>
          {terms}
        </button>{' '}
        {translate('and')}{' '}
        <button type="button" onClick={() => openLegalPage(navigator, 'privacyPolicy')}>
          {translate('privacyPolicy')}
        </button>
      </span>
    </label>
  );
}
