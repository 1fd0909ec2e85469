import type { RouteProps } from '../../platform/web/stage';
import { HtmlShowPage } from '../../screens/media/html_show_page';
import { services } from '../services';

export const HtmlShow = ({ route }: RouteProps<'/html_show'>) => (
  <HtmlShowPage route={route} handleBack={() => services.navigator.pressBack()} />
);
