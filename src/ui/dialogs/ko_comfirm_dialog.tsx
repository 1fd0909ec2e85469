import { translate } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import css from './card.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** False after "cancel", undefined after the back button. */
    KoComfirmDialog: { in: { title: string; content: string }; out: boolean };
  }
}

export function KoComfirmDialog({ route }: { route: Route<'KoComfirmDialog'> }) {
  const { title, content } = route.arguments;
  return (
    <section class={css.card} role="alertdialog" aria-modal aria-label={title}>
      <h2>{title}</h2>
      <p class={css.content}>{content}</p>
      <div class={css.answers}>
        <button type="button" onClick={() => route.close(false)}>
          {translate('cancel')}
        </button>
        <button type="button" onClick={() => route.close(true)}>
          {translate('comfirm')}
        </button>
      </div>
    </section>
  );
}
