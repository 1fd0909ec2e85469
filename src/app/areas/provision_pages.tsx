import { smartBike } from '../../devices/catalogue';
import type { SmartBikeController } from '../../devices/kinds/smart_bike_controller';
import { SoftApNetworkBinder } from '../../devices/softap_network_binder';
import { SoftApProvisionClient } from '../../devices/softap_provision_client';
import { webAppLifecycle as lifecycle } from '../../platform/web/app_lifecycle';
import { webClock as clock } from '../../platform/web/clock';
import { webPhoneWifi, webSoftApNetwork } from '../../platform/web/softap_network';
import type { RouteProps } from '../../platform/web/stage';
import { SoftApProvisionController } from '../../screens/devices/provision/softap_provision_controller';
import { SoftApProvisionPage } from '../../screens/devices/provision/softap_provision_page';
import { bikePortal, devicesService } from '../device_services';
import { services } from '../services';
import { useController } from '../use_controller';

const binder = new SoftApNetworkBinder(bikePortal ?? webSoftApNetwork);
const client = new SoftApProvisionClient(binder, clock);
const phone = bikePortal ?? webPhoneWifi;
const { navigator } = services;

export function SoftApProvision({ route }: RouteProps<'/softap_provision'>) {
  const bike = devicesService.getBleControllerByCategory(smartBike) as SmartBikeController;
  const provision = useController(
    () => new SoftApProvisionController(route, { bike, client, binder, phone, lifecycle, navigator, clock }),
  );
  return <SoftApProvisionPage provision={provision} />;
}
