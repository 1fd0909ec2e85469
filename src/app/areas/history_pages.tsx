import { RedeemNet } from '../../backend/redeem_net';
import { webClock as clock } from '../../platform/web/clock';
import { webSharing } from '../../platform/web/sharing';
import type { RouteProps } from '../../platform/web/stage';
import { pictureOfView } from '../../platform/web/view_picture';
import { ReportLink } from '../../screens/history/report_link';
import { type SettlementArguments, SettlementController } from '../../screens/history/settlement_controller';
import { TrainingSettlementPage } from '../../screens/history/settlement_page';
import { SettlementSharing } from '../../screens/history/settlement_sharing';
import { TrainingHistoryController } from '../../screens/history/training_history_controller';
import { TrainingHistoryDetailController } from '../../screens/history/training_history_detail_controller';
import { TrainingHistoryDetailPage } from '../../screens/history/training_history_detail_page';
import { TrainingHistoryPage } from '../../screens/history/training_history_page';
import { classroomReports } from '../classroom_reports';
import { services } from '../services';
import { courseKnowledge, trainingHistory } from '../training_services';
import { useController } from '../use_controller';

export { ReportLinkDialog } from '../../screens/history/report_link_dialog';

export function TrainingHistory() {
  const history = useController(() => new TrainingHistoryController(trainingHistory, services.navigator));
  return <TrainingHistoryPage history={history} />;
}

export function TrainingHistoryDetail({ route }: RouteProps<'/training_history_detail'>) {
  const training = useController(() => {
    const { id } = route.arguments;
    return new TrainingHistoryDetailController(id, trainingHistory, courseKnowledge, services.navigator, clock);
  });
  return <TrainingHistoryDetailPage training={training} />;
}

export const TrainingSettlement = ({ route }: RouteProps<'/training_settlement'>) => (
  <Settlement of={route.arguments} />
);

/** Other areas hand in a record that the phone's history doesn't have. */
export function Settlement({ of }: { of: SettlementArguments }) {
  const { client, navigator } = services;
  const net = new RedeemNet(client);
  const settlement = useController(() => new SettlementController(of, trainingHistory, classroomReports, net, clock));
  const sharing = useController(() => {
    const link = new ReportLink(settlement, classroomReports, net, client.baseUrl, clock);
    return new SettlementSharing({ link, sharing: webSharing, pictureOfView, navigator, clock });
  });
  return <TrainingSettlementPage settlement={settlement} sharing={sharing} />;
}
