import type { RedeemNet } from '../../backend/redeem_net';
import type { RxTrainingReportItem } from '../../backend/redeem_reports';
import type { Reply } from '../../backend/reply';
import { PageData } from '../shared/page_data';

export class RedeemTrainingReportDetailController {
  /** A report that doesn't exist reads as one that didn't arrive. */
  readonly report = new PageData<RxTrainingReportItem | undefined>(() => this.#ask());

  constructor(
    readonly classroom: Pick<RedeemNet, 'trainingReportDetail' | 'courses'>,
    private readonly reportId: number,
  ) {}

  onInit = () => this.report.load();
  onClose = () => this.report.onClose();

  async #ask(): Promise<Reply<RxTrainingReportItem | undefined>> {
    if (this.reportId < 1) return { ok: true, data: undefined };
    const reply = await this.classroom.trainingReportDetail(this.reportId);
    return reply.ok ? { ok: true, data: reply.data ?? undefined } : reply;
  }
}
