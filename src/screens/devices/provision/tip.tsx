import type { ComponentChildren } from 'preact';
import type { SoftApProvisionController } from './softap_provision_controller';
import css from './tip.module.css';

/** What to do, on a card of its own */
export const Tip = ({ children }: { children: ComponentChildren }) => <p class={css.tip}>{children}</p>;

export const ErrorLine = ({ provision }: { provision: SoftApProvisionController }) => (
  <p class={css.error} role="alert">
    {provision.errorText}
  </p>
);
