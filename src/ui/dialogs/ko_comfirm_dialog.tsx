import { useLayoutEffect } from 'preact/hooks';
import { translate } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import css from './card.module.css';

interface Question {
  title: string;
  content: string;
  /** Stands in red on the button that confirms, when something is lost by it. Then a tap beside the dialog means no. */
  destroys?: string;
}

declare module '../../platform/navigator' {
  interface RouteMap {
    /** False after "cancel", undefined after the back button. */
    KoComfirmDialog: { in: Question; out: boolean };
  }
}

export function KoComfirmDialog({ route }: { route: Route<'KoComfirmDialog'> }) {
  const { title, content, destroys } = route.arguments;
  useLayoutEffect(() => void (destroys && route.refuses.delete('outside')), []);
  return (
    <section class={css.card} role="alertdialog" aria-modal aria-label={title}>
      <h2>{title}</h2>
      <p class={css.content}>{content}</p>
      <div class={css.answers}>
        <button type="button" onClick={() => route.close(false)}>
          {translate('cancel')}
        </button>
        <button type="button" class={destroys && css.destroys} onClick={() => route.close(true)}>
          {destroys ?? translate('comfirm')}
        </button>
      </div>
    </section>
  );
}
