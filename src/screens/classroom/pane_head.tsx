import type { ComponentChildren } from 'preact';
import { useContext } from 'preact/hooks';
import { translate } from '../../l10n/translate';
import { Surroundings } from '../../ui/surroundings';
import css from './pane_head.module.css';

interface Props {
  title: string;
  /** How much there is of it */
  note: string;
  /** Takes the place of the way to the filter. */
  instead?: ComponentChildren;
}

/** Names what was chosen in the rail below it. */
export function PaneHead({ title, note, instead }: Props) {
  const { navigator } = useContext(Surroundings);
  return (
    <div class={css.head}>
      <h2>{title}</h2>
      <p>{note}</p>
      {instead ?? (
        <button type="button" onClick={() => navigator.push('/redeem_filter')}>
          {translate('filterByPopularity')} ›
        </button>
      )}
    </div>
  );
}
