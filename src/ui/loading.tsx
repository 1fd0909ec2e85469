import { signal } from '@preact/signals';
import { KoLoadingView } from './ko_loading_view';
import css from './loading.module.css';

const running = signal<readonly object[]>([]);

/** Shows that something is going on, until the returned end is called. It stays while anyone else still needs it. */
export function showLoading() {
  const one = {};
  running.value = [...running.value, one];
  return () => void (running.value = running.value.filter((other) => other !== one));
}

/** Ends all at once, whoever began them. */
export function hideLoading() {
  running.value = [];
}

export const LoadingIndicator = () => (
  <div class={css.place} role="status">
    {running.value.length > 0 && (
      <div class={css.panel}>
        <KoLoadingView size={132.9} />
      </div>
    )}
  </div>
);
