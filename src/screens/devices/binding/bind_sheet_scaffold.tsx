import type { ComponentChildren } from 'preact';
import { useContext, useState } from 'preact/hooks';
import type { Route } from '../../../platform/navigator';
import { Surroundings } from '../../../ui/surroundings';
import css from './bind_sheet_scaffold.module.css';

/** Makes a page a tall sheet, with the page below still in sight. That darkens once the sheet has arrived. */
export function BindSheetScaffold({ route, children }: { route: Route; children: ComponentChildren }) {
  const { navigator } = useContext(Surroundings);
  const [isNext] = useState(() => navigator.layers.peek().some(({ phase }) => phase.peek() === 'replaced'));
  return (
    <>
      <div
        class={`${css.scrim} ${isNext ? css.next : ''}`}
        aria-hidden
        data-phase={route.phase}
        onClick={() => route.close()}
      />
      <div class={css.sheet}>{children}</div>
    </>
  );
}
