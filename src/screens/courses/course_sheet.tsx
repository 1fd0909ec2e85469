import type { ComponentChildren } from 'preact';
import { translate } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { TintedIcon } from '../../ui/tinted_icon';
import css from './course_sheet.module.css';

interface Props {
  route: Pick<Route, 'close'>;
  title: string;
  /** Stays in place below what scrolls. */
  foot?: ComponentChildren;
  children: ComponentChildren;
}

/** Covers the page that opened it up to the status bar. */
export const CourseSheet = ({ route, title, foot, children }: Props) => (
  <section class={css.sheet} role="dialog" aria-modal aria-label={title}>
    <div class={css.scroll}>{children}</div>
    {foot}
    <button type="button" class={css.close} aria-label={translate('close')} onClick={() => route.close()}>
      <TintedIcon name="close" size={50} />
    </button>
  </section>
);
