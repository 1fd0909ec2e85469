import type { ComponentChildren } from 'preact';
import { CustomAppBar } from '../../ui/custom_app_bar';
import css from './report_page.module.css';

interface Props {
  title?: string;
  actions?: ComponentChildren;
  children: ComponentChildren;
}

/** The dark page on which the phone's own history and its reports lie */
export const ReportPage = ({ title, actions, children }: Props) => (
  <div class={css.page}>
    <CustomAppBar title={title} actions={actions} />
    <main class={css.body}>{children}</main>
  </div>
);
