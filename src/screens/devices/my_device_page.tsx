import type { ReadonlySignal } from '@preact/signals';
import type { DeviceModel } from '../../backend/device_model';
import { shownName } from '../../devices/device_texts';
import { translate } from '../../l10n/translate';
import { TintedIcon } from '../../ui/tinted_icon';
import { Awaited, Middle } from '../shared/page_data_view';
import { SettingItemView } from '../shared/setting_item_view';
import { DeviceFacts, DeviceRows } from './device_rows';
import { ListFrame } from './list_frame';
import type { MyDeviceController } from './my_device_controller';
import css from './my_device_page.module.css';

interface Props {
  mine: MyDeviceController;
  bound: ReadonlySignal<readonly DeviceModel[]>;
}

/** An older list of the smart devices that the person has bound */
export const MyDevicePage = ({ mine, bound }: Props) => (
  <ListFrame title={translate('myDevice')}>
    {bound.value.map((device) => (
      <Device key={device.id} mine={mine} device={device} />
    ))}
    {mine.state.value !== 'shown' && <Awaited state={mine.state} load={mine.load} />}
    {mine.state.value === 'shown' && !bound.value.length && <Middle>{translate('noDeviceBound')}</Middle>}
  </ListFrame>
);

function Device({ mine, device }: Pick<Props, 'mine'> & { device: DeviceModel }) {
  const isExpanded = mine.expandedIds.value.includes(device.id);
  const kind = shownName(device.localDeviceState.localName);
  return (
    <DeviceRows>
      <SettingItemView
        title={kind}
        trailing={<TintedIcon name="forward" size={42} class={(isExpanded ? css.expanded : css.folded) ?? ''} />}
        onClick={() => mine.showInfo(device.id, !isExpanded)}
      />
      {isExpanded && (
        <>
          <SettingItemView title={translate('deviceName')} value={kind} trailing={null} />
          <DeviceFacts device={device} />
          <SettingItemView title={translate('firmwareVersion')} value={device.moduleVersion} trailing={null} />
          <SettingItemView title={translate('unbind')} onClick={() => mine.unbind(device)} />
        </>
      )}
    </DeviceRows>
  );
}
