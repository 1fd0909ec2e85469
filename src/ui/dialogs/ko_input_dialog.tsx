import { useLayoutEffect, useRef } from 'preact/hooks';
import { translate } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import css from './card.module.css';

interface Question {
  title: string;
  hint: string;
  /** Stands in the field at first. */
  text?: string;
  maxLength: number;
  inputMode?: 'text' | 'tel' | 'numeric';
  /** Looks at the text before the dialog closes. Whoever says false says why, and the person goes on typing. */
  accept?: (text: string) => boolean;
}

declare module '../../platform/navigator' {
  interface RouteMap {
    KoInputDialog: { in: Question; out: string };
  }
}

export function KoInputDialog({ route }: { route: Route<'KoInputDialog'> }) {
  const { title, hint, text = '', maxLength, inputMode = 'text', accept = () => true } = route.arguments;
  const input = useRef<HTMLInputElement>(null);
  useLayoutEffect(() => input.current!.focus({ preventScroll: true }), []);

  const confirm = (event: Event) => {
    event.preventDefault();
    const { value } = input.current!;
    if (accept(value)) route.close(value);
  };
  return (
    <section class={`${css.card} ${css.form}`} role="dialog" aria-modal aria-label={title}>
      <h2>{title}</h2>
      <form onSubmit={confirm}>
        <input
          ref={input}
          class={css.input}
          aria-label={hint}
          placeholder={hint}
          defaultValue={text}
          maxLength={maxLength}
          inputMode={inputMode}
          enterKeyHint="done"
          autocomplete="off"
        />
        <div class={css.answers}>
          <button type="button" onClick={() => route.close()}>
            {translate('cancel')}
          </button>
          <button type="submit">{translate('comfirm')}</button>
        </div>
      </form>
    </section>
  );
}
