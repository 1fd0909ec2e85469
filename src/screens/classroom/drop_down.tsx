import { TintedIcon } from '../../ui/tinted_icon';
import css from './drop_down.module.css';

interface Props<T extends string> {
  label: string;
  options: readonly (readonly [value: T, text: string])[];
  chosen: T;
  onChoose: (value: T) => void;
}

/** One of a few. Browsers that can't draw the list as styled show the phone's own. */
export const DropDown = <T extends string>({ label, options, chosen, onChoose }: Props<T>) => (
  <label class={css.field}>
    <small>{label}</small>
    <select value={chosen} onChange={({ currentTarget }) => onChoose(currentTarget.value as T)}>
      {options.map(([value, text]) => (
        <option key={value} value={value}>
          {text}
        </option>
      ))}
    </select>
    <TintedIcon name="ui_forward" size={40} class={css.arrow} />
  </label>
);
