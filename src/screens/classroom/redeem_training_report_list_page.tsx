import { displayTitle, when, type ReportSummary } from '../../backend/redeem_reports';
import { postureCourseCode } from '../../detection/posture_baseline';
import { formatDuration } from '../../l10n/ko_date_time_util';
import { translate, translateWithParams } from '../../l10n/translate';
import { localShortTime } from '../../platform/local_time';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { PullToRefresh } from '../../ui/pull_to_refresh';
import { TintedIcon } from '../../ui/tinted_icon';
import { CardButton, WhiteCard } from '../shared/cards';
import { Middle, PageDataView } from '../shared/page_data_view';
import { GrowingList } from './growing_list';
import type { RedeemTrainingReportListController } from './redeem_training_report_list_controller';
import { SwipeToDelete } from './swipe_to_delete';
import css from './redeem_training_report_list_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/redeem_training_report': object;
  }
}

interface Props {
  list: RedeemTrainingReportListController;
}

/** What the classroom keeps of the person's trainings, from whichever phone they came */
export const RedeemTrainingReportListPage = ({ list }: Props) => (
  <main class={css.page}>
    <CustomAppBar
      title={translate('myReports')}
      actions={
        <button type="button" class={css.history} onClick={list.openHistory}>
          {translate('reportsOnThisPhone')}
        </button>
      }
    />
    {list.isGuest ? (
      <Middle>
        <button type="button" class={css.logIn} onClick={list.askToLogIn}>
          {translate('loginForReports')}
        </button>
      </Middle>
    ) : (
      <Reports list={list} />
    )}
  </main>
);

const Reports = ({ list }: Props) => (
  <PullToRefresh refresh={list.reports.load} isShown={list.reports.state.value === 'shown'}>
    <PageDataView of={list.reports} empty={translate('noReports')}>
      {(reports) => (
        <div class={css.list}>
          <GrowingList of={reports} rowHeight={238.5 + 27.7}>
            {(report) => (
              <li key={report.id}>
                <SwipeToDelete onSwiped={() => list.confirmDelete(report)}>
                  <ReportCard
                    report={report}
                    onTap={() => list.openDetail(report)}
                    onDelete={() => list.confirmDelete(report)}
                  />
                </SwipeToDelete>
              </li>
            )}
          </GrowingList>
        </div>
      )}
    </PageDataView>
  </PullToRefresh>
);

interface CardProps {
  report: ReportSummary;
  onTap: () => void;
  onDelete: () => void;
}

function ReportCard({ report, onTap, onDelete }: CardProps) {
  const { courseCode, courseTitle, scorePercent, durationSec } = report;
  const startedAt = when(report);
  const isPosture = courseCode === postureCourseCode; // Its title is stored in Chinese.
  const title = isPosture ? translate('posture') : displayTitle(report);
  return (
    <WhiteCard class={css.card}>
      <div class={css.head}>
        <CardButton class={css.name} onClick={onTap}>
          {title}
        </CardButton>
        <b>{isPosture ? translate('lookAtReport') : translateWithParams('reportScore', { score: scorePercent })}</b>
        <button type="button" title={translate('delete')} aria-label={translate('delete')} onClick={onDelete}>
          <TintedIcon name="ui_delete" size={48} />
        </button>
      </div>
      {courseTitle && courseTitle !== title && !isPosture && <p class={css.course}>{courseTitle}</p>}
      <p class={css.facts}>
        <span>{startedAt !== undefined && localShortTime(startedAt)}</span>
        {durationSec > 0 && <span>{formatDuration(durationSec)}</span>}
      </p>
    </WhiteCard>
  );
}
