import { FeedbackNet } from '../../backend/feedback_net';
import { guarded } from '../../platform/log';
import { settings } from '../../platform/settings';
import type { RouteProps } from '../../platform/web/stage';
import { LastLessons } from '../../screens/classroom/last_lessons';
import { AboutUsController } from '../../screens/settings/about_us_controller';
import { AboutUsPage } from '../../screens/settings/about_us_page';
import { AccountController } from '../../screens/settings/account_controller';
import { AccountPage } from '../../screens/settings/account_page';
import { FeekbackController } from '../../screens/settings/feekback_controller';
import { FeekBackDetailPage } from '../../screens/settings/feekback_detail_page';
import { FeekbackListController } from '../../screens/settings/feekback_list_controller';
import { FeekBackListPage } from '../../screens/settings/feekback_list_page';
import { FeekBackPage } from '../../screens/settings/feekback_page';
import { classroomReports } from '../classroom_reports';
import { newVersions } from '../renewal';
import { services } from '../services';
import { useController } from '../use_controller';

export { SettingPage } from '../../screens/settings/setting_page';

const forgetTrainings = (userId: number) =>
  guarded('trainings of a deleted account', async () => {
    void new LastLessons(services.storage, services.user).forget(userId);
    const { reportUploads, trainingHistory } = await import('../training_services');
    const { weighings, workouts } = await import('../device_services');
    for (const uploads of [reportUploads, weighings, workouts]) uploads.forget(userId);
    await trainingHistory.deleteAllOf(userId);
    await classroomReports.forget(userId); // It waits for a load under way.
  });

export function Account() {
  const { accountNet, user, weChat, navigator } = services;
  const account = useController(() => new AccountController(accountNet, user, weChat, navigator, forgetTrainings));
  return <AccountPage account={account} user={user} />;
}

export function AboutUs() {
  const about = useController(() => new AboutUsController(settings.version, newVersions()));
  return <AboutUsPage about={about} />;
}

export function Feekback() {
  const { client, user, navigator } = services;
  const feekback = useController(() => new FeekbackController(new FeedbackNet(client), user, navigator));
  return <FeekBackPage feekback={feekback} />;
}

export function FeekbackList() {
  const { client, navigator } = services;
  const records = useController(() => new FeekbackListController(new FeedbackNet(client), navigator));
  return <FeekBackListPage records={records} />;
}

export const FeekbackDetail = ({ route }: RouteProps<'/feekback_detail'>) => (
  <FeekBackDetailPage data={route.arguments.data} />
);
