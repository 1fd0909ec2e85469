import { HomeNet } from '../../backend/home_net';
import { RestClient } from '../../backend/rest_client';
import { StorageService } from '../../platform/storage_service';
import type { RouteProps } from '../../platform/web/stage';
import { TestController } from '../../screens/settings/test_controller';
import { TestPage } from '../../screens/settings/test_page';
import { UserStore } from '../../stores/user_store';
import { registry } from '../start_up';
import { installOrDownload } from '../upgrade';
import { useController } from '../use_controller';

export function Test({ route }: RouteProps<'/test'>) {
  const test = useController(route, () => {
    registry.find(UserStore).init(); // This page opens without the start page, which does that else.
    return new TestController(registry.find(StorageService));
  });
  const upgrade = async () => {
    const reply = await new HomeNet(registry.find(RestClient)).upgrade('0.0.1');
    if (reply.ok && reply.data) await installOrDownload(reply.data.upgradePackage, reply.data.version);
  };
  return <TestPage test={test} upgrade={upgrade} />;
}
