import type { ReportSummary } from '../../backend/redeem_reports';
import { translate } from '../../l10n/translate';
import type { Navigator } from '../../platform/navigator';
import type { ClassroomReports } from '../../stores/classroom_reports';
import type { UserStore } from '../../stores/user_store';
import { showToast } from '../../ui/toast';
import type { LoginQuestion } from '../shared/login_question';
import { OneAtATime } from '../shared/one_at_a_time';
import { PageData } from '../shared/page_data';
import { showFailure } from '../shared/show_failure';

export class RedeemTrainingReportListController {
  readonly reports = new PageData(() => this.classroom.load());
  readonly #deletion = new OneAtATime();

  constructor(
    private readonly classroom: Pick<ClassroomReports, 'all' | 'load' | 'delete'>,
    /** The phone has a record of its own of what was trained on it. */
    private readonly deleteOnPhone: (report: ReportSummary) => Promise<unknown>,
    private readonly user: Pick<UserStore, 'isGuestOrUnavailable'>,
    private readonly login: LoginQuestion,
    private readonly navigator: Navigator,
  ) {}

  get isGuest() {
    return this.user.isGuestOrUnavailable;
  }

  /** What the phone knows stands there until the classroom has answered. */
  onInit() {
    this.reports.data.value = this.classroom.all.peek();
    return this.reports.load();
  }

  onClose = () => this.reports.onClose();

  askToLogIn = () => this.login.ask();

  openDetail = ({ id }: ReportSummary) =>
    this.login.requireLoginThen(async () => {
      await this.navigator.push('/redeem_training_report_detail', { id });
      await this.reports.load();
    });

  /** What was trained on this phone, also without a connection */
  openHistory = () => this.navigator.push('/training_history');

  /** Answers whether the report is gone. */
  async confirmDelete(report: ReportSummary): Promise<boolean> {
    let isDeleted = false;
    if (report.id < 1) return isDeleted;
    await this.#deletion.run(async () => {
      const title = translate('delete');
      const question = { title, content: translate('deleteRecordConfirm'), destroys: title };
      if (await this.navigator.push('KoComfirmDialog', question)) isDeleted = await this.#delete(report);
    });
    return isDeleted;
  }

  async #delete(report: ReportSummary) {
    const reply = await this.classroom.delete(report.id);
    if (!reply.ok) {
      showFailure(reply);
      return false;
    }
    await this.deleteOnPhone(report);
    this.reports.data.value = this.classroom.all.peek();
    showToast(translate('reportDeleted'));
    return true;
  }
}
