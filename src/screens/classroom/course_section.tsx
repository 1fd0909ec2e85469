import type { ComponentChildren } from 'preact';
import css from './course_section.module.css';

interface Props {
  title: string;
  hint?: string;
  /** Where the section leads on to, at the end of its head. */
  link?: { text: string; onClick: () => void } | undefined;
  children: ComponentChildren;
}

export const CourseSection = ({ title, hint, link, children }: Props) => (
  <section class={css.section}>
    <header class={css.head}>
      <h2>{title}</h2>
      <p>{hint}</p>
      {link && (
        <button type="button" onClick={link.onClick}>
          {link.text} ›
        </button>
      )}
    </header>
    {children}
  </section>
);
