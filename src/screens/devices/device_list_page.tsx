import type { Signal } from '@preact/signals';
import type { DeviceModel } from '../../backend/device_model';
import { shownName } from '../../devices/device_texts';
import { translate } from '../../l10n/translate';
import type { DeviceListController } from './device_list_controller';
import { ListFrame } from './list_frame';
import css from './device_list_page.module.css';

interface Props {
  list: DeviceListController;
  rows: readonly Signal<DeviceModel>[];
}

/** An older catalogue of the smart devices, from which they are bound and unbound */
export const DeviceListPage = ({ list, rows }: Props) => (
  <ListFrame title={translate('deviceList')}>
    <h2 class={css.heading}>{translate('bindadbleDevice')}</h2>
    <div class={css.grid}>
      {rows.map((row) => (
        <DeviceListItemView key={row.peek().deviceCategory} list={list} row={row} />
      ))}
    </div>
  </ListFrame>
);

function DeviceListItemView({ list, row }: { list: DeviceListController; row: Signal<DeviceModel> }) {
  const device = row.value;
  const { localName, icon } = device.localDeviceState;
  return (
    <button
      type="button"
      class={`${css.card} ${device.isBind ? '' : css.dimmed}`}
      onClick={() => (device.isBind ? list.unbind(device) : list.jumpToBind(device))}
    >
      <b>{shownName(localName)}</b>
      <small>{translate(device.isBind ? 'bound' : 'unBound')}</small>
      <img src={`/${icon}`} alt="" loading="lazy" />
      {device.isBind && <span class={css.band}>{translate('changeDeviceTip')}</span>}
    </button>
  );
}
