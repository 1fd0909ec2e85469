import { Navigator } from '../../platform/navigator';
import { webClock } from '../../platform/web/clock';
import type { RouteProps } from '../../platform/web/stage';
import { IndexController } from '../../screens/login/index_controller';
import { LaunchSplash } from '../../screens/login/launch_splash';
import { AppStore } from '../../stores/app_store';
import { OldLogin } from '../../stores/old_login';
import { UserStore } from '../../stores/user_store';
import { registry } from '../start_up';
import { useController } from '../use_controller';

export function Index({ route }: RouteProps<'/index'>) {
  useController(
    route,
    () =>
      new IndexController(
        registry.find(AppStore),
        registry.find(OldLogin),
        registry.find(UserStore),
        registry.find(Navigator),
        route,
        webClock,
      ),
  );
  return <LaunchSplash />;
}
