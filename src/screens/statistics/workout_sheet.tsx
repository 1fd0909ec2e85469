import type { ComponentChildren } from 'preact';
import css from './workout_sheet.module.css';

/** What the sheets around a workout have in common */
export const WorkoutSheet = ({ label, children }: { label: string; children: ComponentChildren }) => (
  <section class={css.sheet} role="dialog" aria-modal aria-label={label}>
    {children}
  </section>
);
