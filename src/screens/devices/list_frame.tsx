import type { ComponentChildren } from 'preact';
import { CustomAppBar } from '../../ui/custom_app_bar';
import css from './list_frame.module.css';

interface Props {
  title: ComponentChildren;
  /** Below each other */
  children: ComponentChildren;
}

/** The pages that list devices, or what is known of one */
export const ListFrame = ({ title, children }: Props) => (
  <div class={css.page}>
    <CustomAppBar title={title} />
    <main class={css.list}>{children}</main>
  </div>
);
