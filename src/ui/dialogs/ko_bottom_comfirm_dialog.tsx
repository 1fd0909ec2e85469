import { useLayoutEffect } from 'preact/hooks';
import { translate } from '../../l10n/translate';
import type { Dismissal, Route } from '../../platform/navigator';
import { useEnd } from './use_end';
import css from './sheet.module.css';

interface Question {
  title: string;
  content: string;
  confirm?: string;
  cancel?: string;
  /** Ways of closing it that don't count as an answer here. Taps outside never do. */
  refuses?: readonly Dismissal[];
  /** Hears the answer before the sheet closes. With false it stays open. */
  accept?: (isConfirmed: boolean) => boolean;
  /** Its end closes the sheet: the question has settled itself. */
  life?: AbortSignal;
}

declare module '../../platform/navigator' {
  interface RouteMap {
    /** False after "cancel", undefined when the sheet was closed in another way. */
    KoBottomComfirmDialog: { in: Question; out: boolean };
  }
}

export function KoBottomComfirmDialog({ route }: { route: Route<'KoBottomComfirmDialog'> }) {
  const { title, content, confirm = translate('comfirm'), cancel = translate('cancel') } = route.arguments;
  const answer = (isConfirmed: boolean) => {
    if (route.arguments.accept?.(isConfirmed) ?? true) route.close(isConfirmed);
  };
  useLayoutEffect(() => route.arguments.refuses?.forEach((way) => route.refuses.add(way)), []);
  useEnd(route, route.arguments.life);
  return (
    <section class={css.sheet} role="alertdialog" aria-modal aria-label={title}>
      <h2>{title}</h2>
      <p>{content}</p>
      <div class={css.answers}>
        <button type="button" onClick={() => answer(false)}>
          {cancel}
        </button>
        <button type="button" onClick={() => answer(true)}>
          {confirm}
        </button>
      </div>
    </section>
  );
}
