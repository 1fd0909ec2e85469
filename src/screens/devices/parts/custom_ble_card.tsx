import type { ReadonlySignal } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import type { BlueDeviceState } from '../../../backend/device_model';
import { isOnItsWay } from '../../../devices/device_texts';
import { KoCard } from '../../../ui/ko_card';
import { KoLoadingView } from '../../../ui/ko_loading_view';
import { TintedIcon } from '../../../ui/tinted_icon';
import { Figure } from './figure';
import css from './custom_ble_card.module.css';

type Text = string | ReadonlySignal<string>;

interface Props {
  title?: Text;
  /** A file of `assets/svg/`, without its ending */
  icon: string;
  value?: Text;
  unit?: string;
  caption?: Text;
  line1?: Text;
  line2?: Text;
  trailing?: ComponentChildren;
  trailingText?: Text;
  /** Shows that the device is being connected. */
  deviceState?: BlueDeviceState;
}

/** The large card of device pages: one figure in the middle, or a state with two lines below it */
export const CustomBleCard = (card: Props) => (
  <KoCard.nomal2 class={css.card}>
    <span class={css.icon}>
      <TintedIcon name={card.icon} size={40} />
    </span>
    {card.title && (
      <h2 class={css.title} data-state={card.deviceState}>
        {card.title}
      </h2>
    )}
    {card.value && (
      <div class={css.figure}>
        <Figure value={card.value} unit={card.unit} size={80} unitSize={35} />
      </div>
    )}
    {card.caption && <p class={css.caption}>{card.caption}</p>}
    {card.line1 && (
      <p class={css.lines}>
        {card.line1}
        <small>{card.line2}</small>
      </p>
    )}
    {card.deviceState && isOnItsWay(card.deviceState) ? (
      <div class={css.loading}>
        <KoLoadingView size={40} />
      </div>
    ) : (
      <div class={css.trailing}>
        {card.trailing}
        {card.trailingText}
      </div>
    )}
  </KoCard.nomal2>
);
