import type { ComponentChildren } from 'preact';
import { translate } from '../../l10n/translate';
import { KButton } from '../ko_button';
import css from './wheel_panel.module.css';

interface Props {
  title: string;
  /** One wheel, or several with their units. */
  children: ComponentChildren;
  onCancel: () => void;
  onConfirm: () => void;
}

/** What the sheets with wheels have in common. */
export function WheelPanel({ title, children, onCancel, onConfirm }: Props) {
  return (
    <section class={css.panel} role="dialog" aria-modal aria-label={title}>
      <h2>{title}</h2>
      <div class={css.wheels}>{children}</div>
      <div class={css.answers}>
        <KButton.nomal width={328} height={113} radius={56} onClick={onCancel}>
          {translate('cancel')}
        </KButton.nomal>
        <KButton.nomal width={328} height={113} radius={56} onClick={onConfirm}>
          {translate('comfirm')}
        </KButton.nomal>
      </div>
    </section>
  );
}
