import type { Signal } from '@preact/signals';
import type { Ref, TargetedInputEvent } from 'preact';
import { dp } from './dp';
import css from './ko_text_filed.module.css';

interface Props {
  /** Follows every edit. */
  value: Signal<string>;
  /** Shown while the field is empty, and its name for screen readers. */
  hint: string;
  type?: 'text' | 'password';
  inputMode?: 'text' | 'tel' | 'numeric' | 'email';
  autocomplete?: string;
  disabled?: boolean;
  ref?: Ref<HTMLInputElement>;
  'aria-invalid'?: boolean;
  /** The id of a hint line below. */
  'aria-describedby'?: string;
}
interface Limited extends Props {
  maxLength: number;
}
interface Tall extends Limited {
  /** Design pixels. */
  height: number;
}

const digitsOf = (text: string) => text.replaceAll(/\D/g, '');

/**
 * Leaves the digits of a mobile number: people paste theirs with blanks, or with the country's in front. What is too much is
 * taken from what has just come in, before the caret, as browsers do it.
 */
function tidyPhone(input: HTMLInputElement) {
  const caret = input.selectionEnd!;
  const after = digitsOf(input.value.slice(caret));
  const before = digitsOf(input.value.slice(0, caret))
    .replace(/^(00)?86(?=1)/, '')
    .slice(0, 11 - after.length);
  if (input.value === before + after) return;
  input.value = before + after;
  input.setSelectionRange(before.length, before.length);
}

function field({ value, hint, type, ...attributes }: Props, look: string | undefined) {
  const isPhone = attributes.inputMode === 'tel';
  return {
    ...attributes,
    ...(isPhone && { maxLength: undefined }), // The browser would cut off the end of what is pasted.
    class: `${css.field} ${look}`,
    type: type as 'text', // Preact's types tell passwords apart; what is set here suits both.
    'aria-label': hint,
    placeholder: hint,
    value,
    onInput({ currentTarget: input }: TargetedInputEvent<HTMLInputElement>) {
      if (isPhone) tidyPhone(input);
      value.value = input.value;
    },
  };
}

/** The app's text fields. They take one line unless told otherwise. */
export const KoTextFiled = {
  /** Underlined, for the forms of the account. */
  nomal: (props: Limited) => <input {...field(props, css.nomal)} />,

  /** Without a frame. With more than one line it grows to that many inside its height. */
  nomal2({ height, maxLines = 1, ...props }: Tall & { maxLines?: number }) {
    const Field = (maxLines > 1 ? 'textarea' : 'input') as 'input';
    return <Field {...field(props, css.nomal2)} style={{ height: dp(height) }} />;
  },

  /** The translucent pill on the pictures of the login. */
  nomal3: ({ height, ...props }: Tall) => <input {...field(props, css.nomal3)} style={{ height: dp(height) }} />,

  search: (props: Props) => <input {...field(props, css.search)} type="search" maxLength={30} enterKeyHint="search" />,
};
