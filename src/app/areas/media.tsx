import { Navigator } from '../../platform/navigator';
import type { RouteProps } from '../../platform/web/stage';
import { HtmlShowPage } from '../../screens/media/html_show_page';
import { registry } from '../start_up';

export const HtmlShow = ({ route }: RouteProps<'/html_show'>) => (
  <HtmlShowPage route={route} handleBack={() => registry.find(Navigator).pressBack()} />
);
