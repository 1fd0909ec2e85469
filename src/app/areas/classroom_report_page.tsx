import { RedeemNet } from '../../backend/redeem_net';
import type { RouteProps } from '../../platform/web/stage';
import { RedeemTrainingReportDetailController } from '../../screens/classroom/redeem_training_report_detail_controller';
import { RedeemTrainingReportDetailPage } from '../../screens/classroom/redeem_training_report_detail_page';
import { services } from '../services';
import { useController } from '../use_controller';
import { Settlement } from './history_pages';

/** Apart from the other pages, which don't need the code of the settlement. */
export function RedeemTrainingReportDetail({ route }: RouteProps<'/redeem_training_report_detail'>) {
  const detail = useController(
    () => new RedeemTrainingReportDetailController(new RedeemNet(services.client), route.arguments.id),
  );
  return (
    <RedeemTrainingReportDetailPage
      detail={detail}
      settlementOf={(session) => <Settlement of={{ detail: session }} />}
    />
  );
}
