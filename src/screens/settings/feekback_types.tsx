import { translate, type MessageKey } from '../../l10n/translate';
import css from './feekback_types.module.css';

/** Stored is the place in this list, counted from 1. */
const names: readonly MessageKey[] = ['feedbackIdea', 'feedbackFault', 'feedbackPrivacy', 'feedbackOther'];

interface Props {
  chosen: number;
  onChoose: (type: number) => void;
}

export const FeekbackTypes = ({ chosen, onChoose }: Props) => (
  <div class={css.types} role="group" aria-label={translate('feedbackType')}>
    {names.map((name, index) => (
      <button
        key={name}
        type="button"
        class={css.type}
        aria-pressed={chosen === index + 1}
        onClick={() => onChoose(index + 1)}
      >
        {translate(name)}
      </button>
    ))}
  </div>
);

export const isFeekbackType = (type: number | null): type is number => type !== null && names[type - 1] !== undefined;

/** What was chosen, to be read */
export const FeekbackType = ({ of }: { of: number }) => (
  <p class={`${css.type} ${css.chosen}`}>{translate(names[of - 1]!)}</p>
);
