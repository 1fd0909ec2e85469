import css from './left_rail.module.css';

interface Props {
  /** What is chosen here, for those who don't see the page. */
  label: string;
  entries: readonly { key: string; label: string; note?: string }[];
  index: number;
  onSelect: (index: number) => void;
}

/** Chooses what the pane beside it shows. */
export const LeftRail = ({ label, entries, index, onSelect }: Props) => (
  <div class={css.rail} role="group" aria-label={label}>
    {entries.map((entry, position) => (
      <button key={entry.key} type="button" aria-pressed={position === index} onClick={() => onSelect(position)}>
        {entry.label}
        {entry.note && <small>{entry.note}</small>}
      </button>
    ))}
  </div>
);
