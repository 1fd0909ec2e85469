import { HistoryNet } from '../../backend/history_net';
import { bodyScale } from '../../devices/catalogue';
import { shownName } from '../../devices/device_texts';
import { within } from '../../platform/clock';
import { webClock as clock } from '../../platform/web/clock';
import type { RouteProps } from '../../platform/web/stage';
import { UnreadableScale } from '../../screens/shared/unreadable_scale';
import { RankController } from '../../screens/statistics/rank_controller';
import { RankPage } from '../../screens/statistics/rank_page';
import { StatisticsController } from '../../screens/statistics/statistics_controller';
import { StatisticsPage } from '../../screens/statistics/statistics_page';
import { WeightDetailController } from '../../screens/statistics/weight_detail_controller';
import { WeightDetailPage } from '../../screens/statistics/weight_detail_page';
import { aiLink, devicesStore, weighings, workouts } from '../device_services';
import { services } from '../services';
import { useController } from '../use_controller';

const { client, navigator, track, user } = services;
const historyNet = new HistoryNet(client);
const patienceMs = 8000;

/** On a slow connection the workout that has just been done may still be on its way: nobody should miss it. */
const workoutHistory: Pick<HistoryNet, 'queryPushUps'> = {
  async queryPushUps(request) {
    await within(clock, patienceMs, workouts.whenAnswered());
    return historyNet.queryPushUps(request);
  },
};

export function Statistics({ route }: RouteProps<'/Statictics'>) {
  const { deviceType } = route.arguments;
  const statistics = useController(() => new StatisticsController(deviceType, workoutHistory, track, navigator, clock));
  return <StatisticsPage statistics={statistics} />;
}

export function Rank({ route }: RouteProps<'/rank'>) {
  const rank = useController(() => new RankController(route.arguments, user, historyNet, track, clock));
  return <RankPage rank={rank} user={user.userData.value} />;
}

export function WeightDetail() {
  if (!aiLink) return <UnreadableScale title={shownName(bodyScale)} />;
  const link = aiLink;
  const scale = useController(() => new WeightDetailController(link, user, weighings, devicesStore, clock));
  return <WeightDetailPage scale={scale} />;
}
