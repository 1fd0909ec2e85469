import type { ComponentChildren } from 'preact';
import type { DeviceModel } from '../../backend/device_model';
import { nameOf } from '../../devices/device_texts';
import { translate, translateWithParams } from '../../l10n/translate';
import { TintedIcon } from '../../ui/tinted_icon';
import { CardButton, WhiteCard } from '../shared/cards';
import { isConnected } from './device_controller';
import css from './device_card.module.css';

interface Badge {
  text: string;
  tone: 'good' | 'quiet' | 'news';
}

interface Props {
  icon: string;
  title: string;
  subtitle: string;
  badge?: Badge;
  onTap?: () => void;
  /** Buttons below; then the card itself leads nowhere. */
  children?: ComponentChildren;
}

/** A device that the person has bound */
export const DeviceCard = ({ icon, title, subtitle, badge, onTap, children }: Props) => (
  <WhiteCard class={css.card} role="group" aria-label={title}>
    <div class={css.row}>
      <DevicePicture icon={icon} />
      <div class={css.texts}>
        {onTap ? (
          <CardButton class={css.title} onClick={onTap}>
            {title}
          </CardButton>
        ) : (
          <h2 class={css.title}>{title}</h2>
        )}
        <p>{subtitle}</p>
      </div>
      {badge && (
        <span class={css.badge} data-tone={badge.tone}>
          {badge.text}
        </span>
      )}
      {onTap && !children && <TintedIcon name="ui_forward" size={44} class={css.arrow ?? ''} />}
    </div>
    {children && <div class={css.actions}>{children}</div>}
  </WhiteCard>
);

export const DevicePicture = ({ icon }: { icon: string }) => (
  <img class={css.picture} src={`/${icon}`} alt="" loading="lazy" />
);

interface ActionProps {
  /** Told apart by colour: what is new, and what takes something away */
  tone?: 'news' | 'grave';
  disabled?: boolean;
  onTap: () => void;
  children: string;
}

/** A button at the foot of a card */
export const DeviceAction = ({ tone, disabled, onTap, children }: ActionProps) => (
  <button type="button" data-tone={tone} disabled={disabled} onClick={onTap}>
    {children}
  </button>
);

/** Its type and firmware, as far as the device has told them */
const bleSub = ({ productType, moduleVersion }: DeviceModel) =>
  [productType, moduleVersion && translateWithParams('firmwareNumber', { version: moduleVersion })]
    .filter(Boolean)
    .join(' · ') || translate('bluetoothDevice');

const connectionBadge = (device: DeviceModel): Badge =>
  isConnected(device)
    ? { text: translate('connected'), tone: 'good' }
    : { text: translate('disconnected'), tone: 'quiet' };

/** What the cards of a smart device have in common */
export const smartDevice = (device: DeviceModel, canRead: boolean) => ({
  icon: device.localDeviceState.icon,
  title: nameOf(device),
  subtitle: canRead ? bleSub(device) : translate('scaleUnreadable'),
  ...(canRead && { badge: connectionBadge(device) }),
});
