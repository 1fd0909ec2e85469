import type { ComponentChildren } from 'preact';
import type { ExplainData } from '../../backend/course_net';
import css from './explain_sections.module.css';

interface Props {
  sections: readonly ExplainData[];
  /** Stands above the third section, where there is one: the muscles that a move trains. */
  aboveThird?: ComponentChildren;
}

/** What a course says about itself */
export const ExplainSections = ({ sections, aboveThird }: Props) => (
  <div class={css.sections}>
    {sections.map(({ title, content }, index) => (
      <section key={index}>
        {index === 2 && aboveThird}
        <h2>{title}</h2>
        <p>{content}</p>
      </section>
    ))}
  </div>
);
