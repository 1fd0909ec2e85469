import { RedeemNet } from '../../backend/redeem_net';
import type { ReportSummary } from '../../backend/redeem_reports';
import { guarded } from '../../platform/log';
import { webClock } from '../../platform/web/clock';
import type { RouteProps } from '../../platform/web/stage';
import { LastLessons } from '../../screens/classroom/last_lessons';
import { RedeemBundlePage } from '../../screens/classroom/redeem_bundle_page';
import { RedeemClassroomPage } from '../../screens/classroom/redeem_classroom_view';
import { RedeemCourseDetailController } from '../../screens/classroom/redeem_course_detail_controller';
import { RedeemCourseDetailPage } from '../../screens/classroom/redeem_course_detail_page';
import { RedeemFavoriteController } from '../../screens/classroom/redeem_favorite_controller';
import { RedeemFavoritePage } from '../../screens/classroom/redeem_favorite_page';
import { RedeemFilterController } from '../../screens/classroom/redeem_filter_controller';
import { RedeemFilterPage } from '../../screens/classroom/redeem_filter_page';
import { RedeemMineController } from '../../screens/classroom/redeem_mine_controller';
import { RedeemMinePage } from '../../screens/classroom/redeem_mine_page';
import { RedeemPlanController } from '../../screens/classroom/redeem_plan_controller';
import { RedeemPlanPage } from '../../screens/classroom/redeem_plan_page';
import { RedeemTrainingReportListController } from '../../screens/classroom/redeem_training_report_list_controller';
import { RedeemTrainingReportListPage } from '../../screens/classroom/redeem_training_report_list_page';
import { TrainingLeaderboardController } from '../../screens/classroom/training_leaderboard_controller';
import { TrainingLeaderboardPage } from '../../screens/classroom/training_leaderboard_page';
import { TrainingPlans } from '../../stores/training_plans';
import { classroomReports } from '../classroom_reports';
import { services } from '../services';
import { useController } from '../use_controller';
import { useClassroom } from './use_classroom';

export const RedeemClassroom = () => <RedeemClassroomPage classroom={useClassroom()} />;

export const RedeemBundle = ({ route }: RouteProps<'/redeem_bundle'>) => (
  <RedeemBundlePage classroom={useClassroom()} {...route.arguments} />
);

/** No lesson waits for the code of the devices, which have the music. */
const pauseMusic = () => guarded('music', async () => (await import('../device_services')).musicStore.pause());

export function RedeemCourse({ route }: RouteProps<'/redeem_course'>) {
  const detail = useController(() => {
    const { client, storage, user, login, navigator } = services;
    const lastLessons = new LastLessons(storage, user);
    return new RedeemCourseDetailController(
      route.arguments.courseCode,
      new RedeemNet(client),
      lastLessons,
      login,
      navigator,
      pauseMusic,
    );
  });
  return <RedeemCourseDetailPage detail={detail} />;
}

export function RedeemFilter() {
  const { openCourse } = useClassroom();
  const filter = useController(() => new RedeemFilterController(new RedeemNet(services.client)));
  return <RedeemFilterPage filter={filter} openCourse={openCourse} />;
}

export function RedeemFavorite() {
  const classroom = useClassroom();
  const favorite = useController(() => new RedeemFavoriteController(new RedeemNet(services.client), classroom));
  return <RedeemFavoritePage favorite={favorite} />;
}

export function RedeemMine() {
  const mine = useController(() => {
    const { client, user, login, navigator } = services;
    return new RedeemMineController(new RedeemNet(client), user, login, navigator);
  });
  return <RedeemMinePage mine={mine} />;
}

export function RedeemPlan() {
  const plan = useController(() => {
    const { client, storage, login, navigator } = services;
    const net = new RedeemNet(client);
    return new RedeemPlanController(net, new TrainingPlans(net, storage), login, navigator, webClock);
  });
  return <RedeemPlanPage plan={plan} />;
}

const deleteOnPhone = (report: ReportSummary) =>
  guarded('record on this phone', async () => {
    const { trainingHistory } = await import('../training_services');
    await trainingHistory.deleteReport(report);
  });

export function RedeemTrainingReportList() {
  const list = useController(() => {
    const { user, login, navigator } = services;
    return new RedeemTrainingReportListController(classroomReports, deleteOnPhone, user, login, navigator);
  });
  return <RedeemTrainingReportListPage list={list} />;
}

export function TrainingLeaderboard() {
  const board = useController(() => new TrainingLeaderboardController(new RedeemNet(services.client), services.user));
  return <TrainingLeaderboardPage board={board} />;
}
