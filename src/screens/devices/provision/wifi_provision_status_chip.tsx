import type { ReadonlySignal } from '@preact/signals';
import { shortLabel, type WifiProvisionStatus } from '../../../devices/device_texts';
import { TintedIcon } from '../../../ui/tinted_icon';
import css from './wifi_provision_status_chip.module.css';

const icons: Record<WifiProvisionStatus, string> = {
  connected: 'ui_wifi',
  configuredNotConnected: 'ui_wifi_off',
  notProvisioned: 'ui_wifi_off',
  unknown: 'ui_wifi_search',
};

interface Props {
  status: ReadonlySignal<WifiProvisionStatus>;
  /** The bike is being asked. */
  querying: ReadonlySignal<boolean>;
  onTap: () => void;
}

/** Whether the bike is in a Wi-Fi. Leads to where it gets one. */
export const WifiProvisionStatusChip = ({ status, querying, onTap }: Props) => (
  <button type="button" class={css.chip} data-status={status} onClick={onTap}>
    {querying.value ? <i class={css.querying} /> : <TintedIcon name={icons[status.value]} size={44} />}
    {shortLabel(status.value)}
  </button>
);
