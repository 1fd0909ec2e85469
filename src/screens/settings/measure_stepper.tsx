import { translate, type MessageKey } from '../../l10n/translate';
import { HeldButton } from '../../ui/held_button';
import type { Answer } from './answer';
import css from './measure_stepper.module.css';

interface Props {
  caption: MessageKey;
  unit: 'cm' | 'kg';
  answer: Answer<number>;
}

export function MeasureStepper({ caption, unit, answer }: Props) {
  const name = translate(caption);
  const step = (by: number) => answer.set(answer.now.value + by);
  return (
    <div class={css.stepper} role="group" aria-label={name}>
      <p>{name}</p>
      <output>
        {answer.now} <small>{unit}</small>
      </output>
      <HeldButton aria-label={`${name} −1`} onStep={() => step(-1)}>
        −
      </HeldButton>
      <HeldButton aria-label={`${name} +1`} onStep={() => step(1)}>
        ＋
      </HeldButton>
    </div>
  );
}
