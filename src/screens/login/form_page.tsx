import type { ReadonlySignal } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { KButton } from '../../ui/ko_button';
import type { OneAtATime } from '../shared/one_at_a_time';
import css from './form_page.module.css';

interface FormProps {
  /** A tap on the button or the keyboard's enter */
  onSubmit: () => unknown;
  class?: string;
  children: ComponentChildren;
}

export function Form({ onSubmit, ...rest }: FormProps) {
  const submit = (event: Event) => {
    event.preventDefault();
    // The keyboard would hide what the app answers.
    if (document.activeElement instanceof HTMLInputElement) document.activeElement.blur();
    onSubmit();
  };
  return <form {...rest} onSubmit={submit} noValidate />;
}

interface PageProps extends Omit<FormProps, 'class'> {
  title: string;
  /** Takes the place of the bar with the back arrow. */
  header?: ComponentChildren;
  button: string;
  work: OneAtATime;
  /** Without it the button is always ready, and says what is missing. */
  canSubmit?: ReadonlySignal<boolean>;
  /** Below the button */
  footer?: ComponentChildren;
}

/** The look of every form of the account but the login. */
export const FormPage = ({ header = <CustomAppBar />, title, children, onSubmit, ...props }: PageProps) => (
  <main class={css.page}>
    {header}
    <Form class={css.form} onSubmit={onSubmit}>
      <h1>{title}</h1>
      {children}
      <KButton.nomal
        type="submit"
        height={146}
        radius={73}
        busy={props.work.isBusy}
        disabled={props.canSubmit?.value === false}
      >
        {props.button}
      </KButton.nomal>
      {props.footer}
    </Form>
  </main>
);
