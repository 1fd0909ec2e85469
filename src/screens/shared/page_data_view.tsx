import type { ReadonlySignal } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import { translate } from '../../l10n/translate';
import { KoLoadingView } from '../../ui/ko_loading_view';
import type { PageData } from './page_data';
import css from './page_data_view.module.css';

interface Props<T> {
  of: PageData<T>;
  /** Stands in the place of a list without entries. */
  empty?: ComponentChildren;
  children: (data: T) => ComponentChildren;
}

/** What a page has loaded; until then the loading figure, or the way to try again. */
export function PageDataView<T>({ of, empty, children }: Props<T>) {
  const data = of.data.value;
  if (data !== undefined) {
    const isEmpty = data === null || (Array.isArray(data) && data.length === 0);
    return isEmpty && empty !== undefined ? <Middle>{empty}</Middle> : <>{children(data)}</>;
  }
  return <Awaited state={of.state} load={of.load} />;
}

interface AwaitedProps {
  state: ReadonlySignal<PageData<unknown>['state']['value']>;
  load: () => unknown;
}

/** In the place of what hasn't arrived: the loading figure, or the way to try again. */
export const Awaited = ({ state, load }: AwaitedProps) => (
  <Middle>
    {state.value === 'failed' ? (
      <button type="button" onClick={load}>
        {translate('loadFailedTapRetry')}
      </button>
    ) : (
      <KoLoadingView size={132.9} />
    )}
  </Middle>
);

/** Says in the middle of a page, or of a part of it, why nothing else stands there. */
export const Middle = ({ children }: { children: ComponentChildren }) => <div class={css.middle}>{children}</div>;
