import { translate, type MessageKey } from '../../../l10n/translate';
import css from './bind_steps.module.css';

const labels: readonly MessageKey[] = ['stepSearch', 'stepChoose', 'bind', 'stepDone'];

/** How far the binding has come */
export const BindSteps = ({ current }: { current: number }) => (
  <ol class={css.steps}>
    {labels.map((label, index) => (
      <li key={label} data-reached={index <= current} aria-current={index === current && 'step'}>
        <span>{index + 1}</span>
        {translate(label)}
      </li>
    ))}
  </ol>
);
