import type { DeviceModel } from '../../backend/device_model';
import { bodyScale } from '../../devices/catalogue';
import { shownName } from '../../devices/device_texts';
import type { Route } from '../../platform/navigator';
import { webClock as clock } from '../../platform/web/clock';
import type { RouteProps } from '../../platform/web/stage';
import { ManualBindController } from '../../screens/devices/binding/manual_bind_controller';
import { ManualBindPage } from '../../screens/devices/binding/manual_bind_page';
import { NewCommonBindController } from '../../screens/devices/binding/new_common_bind_controller';
import { DeviceSearch, NewCommonBindPage } from '../../screens/devices/binding/new_common_bind_page';
import { WeightBindController } from '../../screens/devices/binding/weight_bind_controller';
import { WeightBindPage } from '../../screens/devices/binding/weight_bind_page';
import { ListFrame } from '../../screens/devices/list_frame';
import { UnreadableScale } from '../../screens/shared/unreadable_scale';
import {
  aiLink,
  bleManager as manager,
  devicesService as service,
  devicesStore as store,
  nomalDevicesStore as nomal,
  startScan,
} from '../device_services';
import { services } from '../services';
import { useController } from '../use_controller';

const { navigator } = services;

const useSearch = (route: Route, kind?: DeviceModel | null) =>
  useController(
    () => new NewCommonBindController(route, kind, { store, service, manager, startScan, navigator, clock }),
  );

export const NewCommonBind = ({ route }: RouteProps<'/new_common_bind'>) => (
  <NewCommonBindPage route={route} search={useSearch(route, route.arguments.deviceModel)} />
);

/** The same search, as the older device list opens it */
export function CommonBind({ route }: RouteProps<'/main-page/device-list-page/common-bind-page'>) {
  const kind = store.deviceList.find((row) => row.peek().deviceCategory === route.arguments)?.peek();
  return <DeviceSearch title={shownName(route.arguments)} search={useSearch(route, kind)} />;
}

export function ManualBind({ route }: RouteProps<'/manual_bind'>) {
  const manual = useController(
    () => new ManualBindController(route, { store, nomal, navigator, canWeigh: aiLink !== undefined }),
  );
  return <ManualBindPage route={route} manual={manual} />;
}

/** Nothing opens it. */
export const ManualSearchBind = () => <ListFrame title="ManualBindPage">ManualBindController</ListFrame>;

export function WeightBind({ route }: RouteProps<'/weight_bind'>) {
  if (!aiLink) return <UnreadableScale title={shownName(bodyScale)} />;
  const link = aiLink;
  const scale = useController(() => new WeightBindController(route, link, store, navigator));
  return <WeightBindPage scale={scale} />;
}
