import { translate } from '../../l10n/translate';
import { isPkRx } from '../../pose/record/training_session_view';
import { TintedIcon } from '../../ui/tinted_icon';
import { Middle } from '../shared/page_data_view';
import { ReportPage } from './report_page';
import type { TrainingHistoryDetailController } from './training_history_detail_controller';
import { TrainingSessionReportBody } from './training_session_report_body';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** `cloudId` is that of the classroom's copy, if it is known. */
    '/training_history_detail': { in: { id: string; cloudId?: number } };
  }
}

/** The whole report of one training */
export function TrainingHistoryDetailPage({ training }: { training: TrainingHistoryDetailController }) {
  const detail = training.detail.value;
  if (!detail) {
    if (training.state.value === 'loading') return <ReportPage>{null}</ReportPage>;
    return (
      <ReportPage title={training.id && translate('followAlongReport')}>
        <Middle>{translate('recordMissing')}</Middle>
      </ReportPage>
    );
  }
  return (
    <ReportPage
      title={translate(isPkRx(detail.rxReport) ? 'pkReportTitle' : 'followAlongReport')}
      actions={
        <button type="button" aria-label={translate('shareReport')} onClick={training.share}>
          <TintedIcon name="icon_share" />
        </button>
      }
    >
      <TrainingSessionReportBody detail={detail} rxReport={training.rxReport} />
    </ReportPage>
  );
}
