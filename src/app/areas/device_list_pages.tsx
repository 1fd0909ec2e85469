import { useEffect } from 'preact/hooks';
import type { RouteProps } from '../../platform/web/stage';
import { DeviceInfoController } from '../../screens/devices/device_info_controller';
import { DeviceInfoPage } from '../../screens/devices/device_info_page';
import { DeviceListController } from '../../screens/devices/device_list_controller';
import { DeviceListPage } from '../../screens/devices/device_list_page';
import { DeviceManageController } from '../../screens/devices/device_manage_controller';
import { DeviceManagePage } from '../../screens/devices/device_manage_page';
import { MyDeviceController } from '../../screens/devices/my_device_controller';
import { MyDevicePage } from '../../screens/devices/my_device_page';
import { NomalDeviceController } from '../../screens/devices/nomal_device_controller';
import { NomalDevicePage } from '../../screens/devices/nomal_device_page';
import { DevicePageSurroundings } from '../../screens/devices/parts/surroundings';
import {
  deviceNet as net,
  devicesService as service,
  devicesStore as store,
  nomalDevicesStore as nomal,
} from '../device_services';
import { services } from '../services';
import { useController } from '../use_controller';
import { deviceController } from './device_controller';
import { deviceSurroundings } from './device_surroundings';

const { navigator, track } = services;

/** The main page has loaded them, unless that failed or one of these pages is opened without it. */
const useBoundDevices = () =>
  useEffect(() => {
    if (deviceController.state.peek() !== 'shown') deviceController.load();
  }, []);

export function DeviceManage() {
  useBoundDevices();
  const manage = useController(
    () => new DeviceManageController({ devices: deviceController, store, nomal, net, navigator }),
  );
  return <DeviceManagePage devices={deviceController} manage={manage} />;
}

export function DeviceInfo({ route }: RouteProps<'/device_info'>) {
  const info = useController(() => new DeviceInfoController(route, { store, service, net, navigator }));
  return <DeviceInfoPage info={info} />;
}

export function MyDevice() {
  useBoundDevices();
  const mine = useController(() => new MyDeviceController(store));
  return <MyDevicePage mine={mine} bound={deviceController.boundBle} />;
}

export function DeviceList() {
  useBoundDevices();
  const list = useController(() => new DeviceListController(store, service, navigator));
  return <DeviceListPage list={list} rows={store.deviceList} />;
}

export function NomalDevice({ route }: RouteProps<'/nomal_device'>) {
  const controller = useController(() => new NomalDeviceController(route, { store, nomal, track, navigator }));
  return (
    <DevicePageSurroundings.Provider value={{ ...deviceSurroundings, page: route }}>
      <NomalDevicePage nomal={controller} />
    </DevicePageSurroundings.Provider>
  );
}
