import type { ComponentChildren } from 'preact';
import { translate } from '../../l10n/translate';
import { IntensityDots } from '../shared/intensity_dots';
import css from './course_head.module.css';

interface Props {
  title: string;
  level: number | null;
  /** Fills the head: a cover, a video */
  children: ComponentChildren;
}

/** The upper part of a sheet about a move or a course */
export const CourseHead = ({ title, level, children }: Props) => (
  <header class={css.head}>
    {children}
    <div class={css.names}>
      <h1>{title}</h1>
      <p>
        {translate('intensity')} <IntensityDots level={level} />
      </p>
    </div>
  </header>
);
