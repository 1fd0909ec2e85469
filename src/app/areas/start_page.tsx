import { webClock } from '../../platform/web/clock';
import type { RouteProps } from '../../platform/web/stage';
import { IndexController } from '../../screens/login/index_controller';
import { LaunchSplash } from '../../screens/login/launch_splash';
import { services } from '../services';
import { useController } from '../use_controller';

export function Index({ route }: RouteProps<'/index'>) {
  const { app, oldLogin, user, navigator } = services;
  useController(() => new IndexController(app, oldLogin, user, navigator, route, webClock));
  return <LaunchSplash />;
}
