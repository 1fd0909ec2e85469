import { localShortTime } from '../../platform/local_time';
import { TintedIcon } from '../../ui/tinted_icon';
import type { SettlementData } from './settlement_data';
import css from './settlement_parts.module.css';

/** Sized in real pixels, as all of the settlement is: its poster has to look the same on every phone. */
export const Icon = ({ name, size }: { name: string; size: number }) => (
  <TintedIcon name={name} size={size} class={css.icon} />
);

/** Which session it is. Only its title is cut when it is long. */
export const SessionName = ({ of: { title, startedAt } }: { of: SettlementData }) => (
  <p class={css.session}>
    <span>{title}</span>
    {startedAt > 0 && localShortTime(startedAt)}
  </p>
);

/** Heads a section of the settlement or its poster. */
export const Sec = ({ title, subtitle }: { title: string; subtitle?: string }) => (
  <h2 class={css.section}>
    {title} {subtitle && <small>{subtitle}</small>}
  </h2>
);

export const warmMedal = ['#ea8c5a', '#dd2f3b', '#ea8c5a'];
export const limeMedal = ['#dce96a', '#9fb300', '#dce96a'];

/** A shining disc. Its colours run around it. */
export const Medal = ({ size, colors }: { size: number; colors: readonly string[] }) => (
  <span class={css.medal} style={{ '--size': `${size}px`, '--colors': colors.join(), '--glow': colors[0] }}>
    <Icon name="ui_medal" size={size / 2} />
  </span>
);
