import type { RedeemNet } from '../../backend/redeem_net';
import type { RxTrainingReportItem } from '../../backend/redeem_reports';
import { translate } from '../../l10n/translate';
import type { Navigator } from '../../platform/navigator';
import type { UserStore } from '../../stores/user_store';
import { showToast } from '../../ui/toast';
import type { LoginQuestion } from '../shared/login_question';
import { OneAtATime } from '../shared/one_at_a_time';
import { PageData } from '../shared/page_data';
import { showFailure } from '../shared/show_failure';

export class RedeemTrainingReportListController {
  readonly reports = new PageData<RxTrainingReportItem[]>(async () =>
    this.isGuest ? { ok: true, data: [] } : this.net.trainingReportList(),
  );
  readonly #deletion = new OneAtATime();

  constructor(
    private readonly net: Pick<RedeemNet, 'trainingReportList' | 'deleteTrainingReport'>,
    private readonly user: Pick<UserStore, 'isGuestOrUnavailable'>,
    private readonly login: LoginQuestion,
    private readonly navigator: Navigator,
  ) {}

  get isGuest() {
    return this.user.isGuestOrUnavailable;
  }

  load = () => this.reports.loadAnother();
  onInit = this.load;
  onClose = () => this.reports.onClose();

  askToLogIn = () => this.login.ask();

  openDetail = ({ id }: RxTrainingReportItem) =>
    this.login.requireLoginThen(async () => {
      await this.navigator.push('/redeem_training_report_detail', { id });
      await this.load();
    });

  /** What was trained on this phone, also without a connection */
  openHistory = () => this.navigator.push('/training_history');

  /** Answers whether the report is gone. */
  async confirmDelete({ id }: RxTrainingReportItem): Promise<boolean> {
    let isDeleted = false;
    if (id < 1) return isDeleted;
    await this.#deletion.run(async () => {
      const title = translate('delete');
      const question = { title, content: translate('deleteRecordConfirm'), destroys: title };
      if (await this.navigator.push('KoComfirmDialog', question)) isDeleted = await this.#delete(id);
    });
    return isDeleted;
  }

  async #delete(id: number) {
    const reply = await this.net.deleteTrainingReport(id);
    if (!reply.ok) {
      showFailure(reply);
      return false;
    }
    const { data } = this.reports;
    data.value = data.value?.filter((report) => report.id !== id);
    showToast(translate('reportDeleted'));
    return true;
  }
}
