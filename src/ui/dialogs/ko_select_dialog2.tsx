import type { Route } from '../../platform/navigator';
import css from './ko_select_dialog2.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    KoSelectDialog2: { in: { title: string; items: readonly string[] }; out: number };
  }
}

/** A short list, of which a tap takes one. */
export function KoSelectDialog2({ route }: { route: Route<'KoSelectDialog2'> }) {
  const { title, items } = route.arguments;
  return (
    <section class={css.panel} role="dialog" aria-modal aria-label={title}>
      <h2>{title}</h2>
      {items.map((item, index) => (
        <button key={item} type="button" onClick={() => route.close(index)}>
          {item}
        </button>
      ))}
    </section>
  );
}
