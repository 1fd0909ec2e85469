import { webClock as clock } from '../../platform/web/clock';
import type { RouteProps } from '../../platform/web/stage';
import { OTAController } from '../../screens/devices/ota_controller';
import { OTAPage } from '../../screens/devices/ota_page';
import { devicesService as service } from '../device_services';
import { isSimulated } from '../simulation';
import { useController } from '../use_controller';

export function OTA({ route }: RouteProps<'/ota'>) {
  const ota = useController(
    () => new OTAController(route, { service, fetch: (...request) => fetch(...request), clock }),
  );
  return <OTAPage ota={ota} canUpdate={isSimulated} />;
}
