import type { ComponentChildren } from 'preact';
import type { DeviceModel } from '../../backend/device_model';
import { translate, type MessageKey } from '../../l10n/translate';
import { SettingItemView } from '../shared/setting_item_view';
import css from './device_rows.module.css';

/** Rows on white, with thin lines between them */
export const DeviceRows = ({ children }: { children: ComponentChildren }) => <div class={css.rows}>{children}</div>;

const Fact = ({ title, value }: { title: MessageKey; value: string | null }) => (
  <SettingItemView title={translate(title)} value={value} trailing={null} />
);

/** What nobody can change */
export const DeviceFacts = ({ device: { productType, address } }: { device: DeviceModel }) => (
  <>
    <Fact title="deviceType" value={productType} />
    <Fact title="macAddress" value={address} />
  </>
);
