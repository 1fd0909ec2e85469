import { SmartBikeController } from '../../devices/kinds/smart_bike_controller';
import { guarded } from '../../platform/log';
import type { RouteProps } from '../../platform/web/stage';
import {
  BaseDeviceDetailController,
  type DeviceDetailListener,
} from '../../screens/devices/base_device_detail_controller';
import { BaseDeviceDetailPage } from '../../screens/devices/base_device_detail_page';
import { MusicDialogFragment } from '../../screens/devices/parts/music_dialog_fragment';
import { DevicePageSurroundings } from '../../screens/devices/parts/surroundings';
import { WifiProvisionStatusChip } from '../../screens/devices/provision/wifi_provision_status_chip';
import { devicesService, devicesStore, musicStore } from '../device_services';
import { services } from '../services';
import { useController } from '../use_controller';
import { getDeviceView } from './device_kinds';
import { deviceSurroundings } from './device_surroundings';

/** The voice assistant is fetched for it, which no page waits for. */
const voice: DeviceDetailListener = {
  setDeviceDetailActive: (...page) =>
    void guarded('voice', async () =>
      (await import('../voice_services')).voiceAssistant.setDeviceDetailActive(...page),
    ),
};

export function BaseDeviceDetail({ route }: RouteProps<'/base_device_detail'>) {
  const detail = useController(
    () => new BaseDeviceDetailController(route, devicesStore, devicesService, services.track, voice),
  );
  const device = detail.device.value;
  const DeviceView = device && getDeviceView(device.deviceModel.peek().localDeviceState.deviceEnum);
  return (
    <DevicePageSurroundings.Provider value={{ ...deviceSurroundings, page: route }}>
      <BaseDeviceDetailPage
        detail={detail}
        action={device instanceof SmartBikeController && <BikeWifi bike={device} />}
      >
        {DeviceView && <DeviceView device={device} />}
      </BaseDeviceDetailPage>
    </DevicePageSurroundings.Provider>
  );
}

const BikeWifi = ({ bike }: { bike: SmartBikeController }) => (
  <WifiProvisionStatusChip status={bike.wifiStatus} querying={bike.wifiQuerying} onTap={bike.openSoftAp} />
);

export const MusicDialog = ({ route }: RouteProps<'MusicDialogFragment'>) => (
  <MusicDialogFragment route={route} music={musicStore} />
);
