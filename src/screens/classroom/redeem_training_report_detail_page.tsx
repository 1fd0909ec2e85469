import type { ComponentChildren } from 'preact';
import { displayTitle, when, type RxTrainingReportItem } from '../../backend/redeem_reports';
import { postureCourseCode } from '../../detection/posture_baseline';
import { translate } from '../../l10n/translate';
import { decodeJsonMap } from '../../platform/json_fields';
import { sessionFromRedeemCloud } from '../../pose/record/training_session_cloud';
import type { TrainingSessionDetail } from '../../pose/record/training_session_record';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { PageDataView } from '../shared/page_data_view';
import { PostureResultView } from '../shared/posture_result_view';
import type { RedeemTrainingReportDetailController } from './redeem_training_report_detail_controller';
import css from './redeem_training_report_detail_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** The id that the classroom gave the report */
    '/redeem_training_report_detail': { in: { id: number } };
  }
}

interface Props {
  detail: RedeemTrainingReportDetailController;
  /** How the app shows any finished training */
  settlementOf: (session: TrainingSessionDetail) => ComponentChildren;
}

export function RedeemTrainingReportDetailPage({ detail, settlementOf }: Props) {
  const report = detail.report.data.value;
  const posture = report?.courseCode === postureCourseCode ? decodeJsonMap(report.rxReportJson) : undefined;
  if (report && !posture) return <>{settlementOf(toSessionDetail(report))}</>;
  return (
    <main class={css.page}>
      <CustomAppBar title={posture && translate('posture')} />
      <div class={css.body}>
        <PageDataView of={detail.report}>
          {(shown) =>
            shown &&
            posture && <PostureResultView report={posture} measuredAt={when(shown)} classroom={detail.classroom} />
          }
        </PageDataView>
      </div>
    </main>
  );
}

function toSessionDetail(report: RxTrainingReportItem): TrainingSessionDetail {
  const session = sessionFromRedeemCloud({
    ...report,
    videoTitle: displayTitle(report),
    endedAt: report.endedAt || report.created,
  });
  return { ...session, startedAt: session.startedAt || (when(report) ?? 0) }; // Some reports know only when they came.
}
