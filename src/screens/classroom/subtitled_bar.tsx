import type { ComponentChildren } from 'preact';
import { CustomAppBar } from '../../ui/custom_app_bar';
import css from './subtitled_bar.module.css';

interface Props {
  title: string;
  subtitle: string;
  actions?: ComponentChildren;
}

export const SubtitledBar = ({ title, subtitle, actions }: Props) => (
  <CustomAppBar
    title={
      <span class={css.title}>
        <span>{title}</span>
        <small>{subtitle}</small>
      </span>
    }
    actions={actions}
  />
);
