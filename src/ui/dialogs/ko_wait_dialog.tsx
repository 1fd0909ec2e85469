import type { Route } from '../../platform/navigator';
import { KoLoadingView } from '../ko_loading_view';
import { useEnd } from './use_end';
import css from './card.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** Keeps people from the page below until `life` has ended. */
    KoWaitDialog: { in: { title: string; life: AbortSignal } };
  }
}

export function KoWaitDialog({ route }: { route: Route<'KoWaitDialog'> }) {
  const { title, life } = route.arguments;
  useEnd(route, life);
  return (
    <section class={css.card} role="alertdialog" aria-modal aria-label={title}>
      <h2>{title}</h2>
      <div class={css.sign}>
        <KoLoadingView />
      </div>
    </section>
  );
}
