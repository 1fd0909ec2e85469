import { HistoryNet } from '../../backend/history_net';
import { ProfileNet } from '../../backend/profile_net';
import { bodyScale } from '../../devices/catalogue';
import { shownName } from '../../devices/device_texts';
import { webClock as clock } from '../../platform/web/clock';
import type { RouteProps } from '../../platform/web/stage';
import { ScaleNeedsPhoneApp } from '../../screens/shared/scale_needs_phone_app';
import { RankController } from '../../screens/statistics/rank_controller';
import { RankPage } from '../../screens/statistics/rank_page';
import { StatisticsController } from '../../screens/statistics/statistics_controller';
import { StatisticsPage } from '../../screens/statistics/statistics_page';
import { WeightDetailController } from '../../screens/statistics/weight_detail_controller';
import { WeightDetailPage } from '../../screens/statistics/weight_detail_page';
import { aiLink, devicesStore } from '../device_services';
import { services } from '../services';
import { useController } from '../use_controller';

const { client, navigator, track, user } = services;
const historyNet = new HistoryNet(client);

export function Statistics({ route }: RouteProps<'/Statictics'>) {
  const { deviceType } = route.arguments;
  const statistics = useController(
    () => new StatisticsController(deviceType, historyNet, user, track, navigator, clock),
  );
  return <StatisticsPage statistics={statistics} />;
}

export function Rank({ route }: RouteProps<'/rank'>) {
  const rank = useController(() => new RankController(route.arguments, historyNet, track, clock));
  return <RankPage rank={rank} user={user.userData.value} />;
}

export function WeightDetail() {
  if (!aiLink) return <ScaleNeedsPhoneApp title={shownName(bodyScale)} />;
  const link = aiLink;
  const scale = useController(
    () => new WeightDetailController(link, user, new ProfileNet(client), devicesStore, clock),
  );
  return <WeightDetailPage scale={scale} />;
}
