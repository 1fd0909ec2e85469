import type { ReadonlySignal } from '@preact/signals';
import { translate } from '../../l10n/translate';
import { KButton } from '../../ui/ko_button';
import css from './conflict_buttons.module.css';

interface Props {
  busy?: ReadonlySignal<boolean>;
  onContinue: () => unknown;
  onCancel: () => unknown;
}

export const ConflictButtons = ({ busy, onContinue, onCancel }: Props) => (
  <footer class={css.buttons}>
    <KButton.nomal height={146} radius={73} busy={busy} onClick={onContinue}>
      {translate('conflictContinue')}
    </KButton.nomal>
    <KButton.outlined height={146} radius={73} onClick={onCancel}>
      {translate('cancel')}
    </KButton.outlined>
  </footer>
);
