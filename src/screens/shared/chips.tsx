import css from './chips.module.css';

interface Props<T> {
  /** What the choice is about, for those who don't see the heading. */
  label: string;
  options: readonly (readonly [value: T, text: string])[];
  /** One or several, as the page keeps them. */
  chosen: T | undefined | readonly T[];
  onTap: (value: T) => void;
}

/** Rounded choices that wrap over as many lines as they need. */
export function Chips<T extends string | number>({ label, options, chosen, onTap }: Props<T>) {
  const all: readonly (T | undefined)[] = Array.isArray(chosen) ? chosen : [chosen as T | undefined];
  return (
    <div class={css.chips} role="group" aria-label={label}>
      {options.map(([value, text]) => (
        <button key={value} type="button" aria-pressed={all.includes(value)} onClick={() => onTap(value)}>
          {text}
        </button>
      ))}
    </div>
  );
}

/** The choices after a tap on one of them. The others keep their order. */
export const toggled = <T,>(chosen: readonly T[], value: T): T[] =>
  chosen.includes(value) ? chosen.filter((one) => one !== value) : [...chosen, value];
