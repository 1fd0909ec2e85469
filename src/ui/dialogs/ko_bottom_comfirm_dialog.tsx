import { translate } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import css from './sheet.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** False after "cancel", undefined when the sheet was closed in another way. */
    KoBottomComfirmDialog: { in: { title: string; content: string; confirm?: string; cancel?: string }; out: boolean };
  }
}

export function KoBottomComfirmDialog({ route }: { route: Route<'KoBottomComfirmDialog'> }) {
  const { title, content, confirm = translate('comfirm'), cancel = translate('cancel') } = route.arguments;
  return (
    <section class={css.sheet} role="alertdialog" aria-modal aria-label={title}>
      <h2>{title}</h2>
      <p>{content}</p>
      <div class={css.answers}>
        <button type="button" onClick={() => route.close(false)}>
          {cancel}
        </button>
        <button type="button" onClick={() => route.close(true)}>
          {confirm}
        </button>
      </div>
    </section>
  );
}
