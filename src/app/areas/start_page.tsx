import { useEffect } from 'preact/hooks';
import { loadTexts, locale } from '../../l10n/translate';
import { guarded } from '../../platform/log';
import { webClock } from '../../platform/web/clock';
import type { RouteProps } from '../../platform/web/stage';
import { IndexController } from '../../screens/login/index_controller';
import { LaunchSplash } from '../../screens/login/launch_splash';
import { services } from '../services';
import { useController } from '../use_controller';

/** The splash is drawn by then, and stands for long enough to fetch what comes next. */
const fetchNextMs = 500;

const fetchMainPage = () =>
  guarded('main page', () =>
    Promise.all([
      import('./main_pages'),
      import('./home_tab'),
      loadTexts(locale.value),
      services.app.isFirst.value && import('./profile_pages'), // Newcomers are asked who they are.
    ]),
  );

export function Index({ route }: RouteProps<'/index'>) {
  const { app, oldLogin, user, navigator } = services;
  useController(() => new IndexController(app, oldLogin, user, navigator, route, webClock));
  useEffect(() => webClock.after(fetchNextMs, fetchMainPage), []);
  return <LaunchSplash />;
}
