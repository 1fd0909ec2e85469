import { RedeemNet } from '../../backend/redeem_net';
import { webClock as clock } from '../../platform/web/clock';
import { webNotifications as notifications } from '../../platform/web/notifications';
import type { MainController } from '../../screens/main/main_controller';
import { ProfileController } from '../../screens/main/profile_controller';
import { ProfileView } from '../../screens/main/profile_view';
import { SettingController } from '../../screens/main/setting_controller';
import { SettingView } from '../../screens/main/setting_view';
import { classroomReports } from '../classroom_reports';
import { services } from '../services';
import { useController } from '../use_controller';

export function OwnTab({ main }: { main: MainController }) {
  const { client, navigator, reportTaken, user } = services;
  const profile = useController(
    () =>
      new ProfileController(
        { user, classroom: new RedeemNet(client), reports: classroomReports, reportTaken, navigator, clock },
        main,
      ),
  );
  return <ProfileView profile={profile} user={user} />;
}

const dial = (number: string) => location.assign(`tel:${number}`);

export const SettingMenu = () => (
  <SettingView
    setting={useController(() => new SettingController({ ...services, notifications, dial }))}
    user={services.user}
  />
);
