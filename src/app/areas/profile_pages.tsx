import { ProfileNet } from '../../backend/profile_net';
import { RedeemNet } from '../../backend/redeem_net';
import type { RouteProps } from '../../platform/web/stage';
import { MainController } from '../../screens/main/main_controller';
import { PersonInfomationChangePage } from '../../screens/settings/person_infomation_change_page';
import { PersonInfomationController } from '../../screens/settings/person_infomation_controller';
import { PersonInfomationPage } from '../../screens/settings/person_infomation_page';
import { SportProfileFormController } from '../../screens/settings/sport_profile_form_controller';
import { SportReportController } from '../../screens/settings/sport_report_controller';
import { SportReportPage } from '../../screens/settings/sport_report_page';
import { services } from '../services';
import { openController, useController } from '../use_controller';

const useForm = (onSaved: () => void) =>
  useController(() => {
    const { user, profile, client } = services;
    return new SportProfileFormController({ user, profile, net: new ProfileNet(client) }, onSaved);
  });

export function PersonInfomationChange({ route }: RouteProps<'/person_infomation_change'>) {
  const form = useForm(() => void services.navigator.replace(route, '/sport_report'));
  return <PersonInfomationChangePage form={form} />;
}

export function SportReport() {
  const { user, client, navigator } = services;
  const showHomeTab = () => openController(MainController)?.updateIndex(0);
  const report = useController(() => new SportReportController(user, new RedeemNet(client), navigator, showHomeTab));
  return <SportReportPage report={report} user={user} />;
}

export function PersonInfomation({ route }: RouteProps<'/PERSON_INFOMATION'>) {
  const { user, profile, navigator } = services;
  const form = useForm(() => route.close());
  const person = useController(() => new PersonInfomationController(user, profile, navigator));
  return <PersonInfomationPage person={person} user={user} form={form} />;
}
