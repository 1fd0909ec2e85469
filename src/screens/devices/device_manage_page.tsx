import { useContext } from 'preact/hooks';
import type { DeviceModel } from '../../backend/device_model';
import { canUpgrade } from '../../devices/can_upgrade';
import { shownName } from '../../devices/device_texts';
import { translate, translateWithParams } from '../../l10n/translate';
import { Surroundings } from '../../ui/surroundings';
import { Awaited } from '../shared/page_data_view';
import { DeviceAction, DeviceCard, smartDevice } from './device_card';
import type { DeviceController } from './device_controller';
import type { DeviceManageController } from './device_manage_controller';
import { ListFrame } from './list_frame';
import css from './device_manage_page.module.css';

interface Props {
  devices: DeviceController;
  manage: DeviceManageController;
}

/** All that the person has bound, with what can be done about each */
export const DeviceManagePage = ({ devices, manage }: Props) => (
  <ListFrame title={translate('deviceManagement')}>
    <header class={css.head}>
      {devices.summary}
      <button type="button" onClick={devices.toBind}>
        {translate('addNewDevice')} ›
      </button>
    </header>
    {devices.boundBle.value.map((device) => (
      <BleCard key={device.deviceCategory} device={device} canRead={devices.canRead(device)} manage={manage} />
    ))}
    {devices.boundNomal.value.map(({ deviceCategory, icon }) => (
      <DeviceCard
        key={deviceCategory}
        icon={icon}
        title={shownName(deviceCategory)}
        subtitle={translate('needsNoConnection')}
      >
        <UnbindAction
          manage={manage}
          deviceCategory={deviceCategory}
          onTap={() => manage.unbindNomal(deviceCategory)}
        />
      </DeviceCard>
    ))}
    {devices.state.value !== 'shown' && <Awaited state={devices.state} load={devices.load} />}
  </ListFrame>
);

function BleCard({ device, canRead, manage }: Pick<Props, 'manage'> & { device: DeviceModel; canRead: boolean }) {
  const { navigator } = useContext(Surroundings);
  const { id, deviceCategory, moduleVersion } = device;
  const offer = manage.otaByDeviceId.value.get(id);
  const isOld = canUpgrade(moduleVersion, offer);
  const { subtitle, badge, ...card } = smartDevice(device, canRead);
  return (
    <DeviceCard
      {...card}
      subtitle={offer && !isOld && moduleVersion ? subtitle + translate('isUpToDate') : subtitle}
      badge={isOld ? { text: translate('canBeUpgraded'), tone: 'news' } : badge}
    >
      {offer && isOld && (
        <DeviceAction tone="news" onTap={() => navigator.push('/ota', { otaData: offer, deviceCategory })}>
          {translateWithParams('upgradeFirmwareTo', { version: offer.versionCode })}
        </DeviceAction>
      )}
      <DeviceAction onTap={() => manage.rename(device)}>{translate('rename')}</DeviceAction>
      <DeviceAction onTap={() => navigator.push('/device_info', { id })}>{translate('deviceInformation')}</DeviceAction>
      <UnbindAction manage={manage} deviceCategory={deviceCategory} onTap={() => manage.unbind(device)} />
    </DeviceCard>
  );
}

const UnbindAction = (props: Pick<Props, 'manage'> & { deviceCategory: string; onTap: () => void }) => (
  <DeviceAction tone="grave" disabled={props.manage.leaving.value.has(props.deviceCategory)} onTap={props.onTap}>
    {translate('unbindDevice')}
  </DeviceAction>
);
