import type { ComponentChildren } from 'preact';
import { TintedIcon } from '../../ui/tinted_icon';
import css from './setting_item_view.module.css';

interface Row {
  class: string | undefined;
  backgroundColor?: string | undefined;
  /** Makes the whole row a button. */
  onClick?: (() => void) | undefined;
  children: ComponentChildren;
}

function Row({ class: look, backgroundColor, onClick, children }: Row) {
  const attributes = { class: `${css.row} ${look}`, style: { backgroundColor }, children };
  return onClick ? <button type="button" {...attributes} onClick={onClick} /> : <div {...attributes} />;
}

const Arrow = () => <TintedIcon name="forward" size={42} class={css.arrow ?? ''} />;

interface ValueProps {
  title: ComponentChildren;
  value?: ComponentChildren;
  onClick?: () => void;
}

interface Props extends ValueProps {
  /** What stands at the end: the arrow, if nothing is given; null for nothing. */
  trailing?: ComponentChildren;
  backgroundColor?: string;
}

/** A name and its value: devices, the about page */
export const SettingItemView = ({ title, value, trailing = <Arrow />, ...row }: Props) => (
  <Row class={css.plain} {...row}>
    <span class={css.title}>{title}</span>
    <span class={css.value}>{value}</span>
    {trailing}
  </Row>
);

/** The same with a light name and the value in front: the person's own data */
export const SettingItemView3 = ({ title, value, onClick }: ValueProps) => (
  <Row class={css.personal} onClick={onClick}>
    <span class={css.title}>{title}</span>
    <span class={css.value}>{value}</span>
    <Arrow />
  </Row>
);

interface AccountProps {
  title: ComponentChildren;
  subtitle?: ComponentChildren;
  /** What a tap does, in a word */
  actionText?: ComponentChildren;
  tip?: ComponentChildren;
  showArrow?: boolean;
  muted?: boolean;
  onClick?: () => void;
  /** A switch, for instance */
  children?: ComponentChildren;
}

/** White, with a second line and what can be done: the account */
export const AccountItemView = (props: AccountProps) => (
  <Row class={`${css.account} ${props.muted ? css.muted : ''}`} onClick={props.onClick}>
    <span class={css.title}>
      {props.title}
      {props.subtitle && <small>{props.subtitle}</small>}
    </span>
    {props.actionText && <span class={css.action}>{props.actionText}</span>}
    {props.tip && <span class={css.tip}>{props.tip}</span>}
    {props.showArrow && <Arrow />}
    {props.children}
  </Row>
);
