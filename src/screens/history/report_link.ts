import type { RedeemNet } from '../../backend/redeem_net';
import type { MessageKey } from '../../l10n/translate';
import { type Clock, within } from '../../platform/clock';
import { textIn } from '../../platform/json_fields';
import { logDebug, logError } from '../../platform/log';
import { lessonOf } from '../../report/training_history_store';
import type { ClassroomReports } from '../../stores/classroom_reports';
import type { SettlementController } from './settlement_controller';

const lookUpMs = 6000;
const ticketMs = 8000;
/** Among all, another one with the same score and length would be found. */
const newest = 5;

/** The link under which others see a report for a while. It exists only for reports that the classroom has. */
export class ReportLink {
  /** The classroom's id, where it had to be looked up. */
  #found: number | undefined;

  constructor(
    private readonly settlement: Pick<SettlementController, 'detail' | 'cloudId'>,
    private readonly reports: Pick<ClassroomReports, 'load'>,
    private readonly net: Pick<RedeemNet, 'createReportClaimTicket'>,
    /** Of the backend, with a slash at its end. */
    private readonly baseUrl: string,
    private readonly clock: Clock,
  ) {}

  /** A new link, or why there is none. */
  async claim(): Promise<{ link: string } | { problem: MessageKey }> {
    const known = this.settlement.cloudId.value ?? 0;
    const id = known > 0 ? known : (this.#found ??= await this.#lookUp());
    if (!id) return { problem: 'reportLinkNotUploaded' };

    logDebug('Settlement', `claimTicket reportId=${id}`);
    const reply = await within(this.clock, ticketMs, this.net.createReportClaimTicket(id));
    if (!reply?.ok) {
      logError('Settlement', `share link failed: ${reply?.message ?? 'no answer'}`);
      return { problem: 'reportLinkFailed' };
    }
    const [path, ticket] = [textIn(reply.data.path), textIn(reply.data.ticket)];
    if (!path && !ticket) return { problem: 'reportLinkMissing' };

    const link = path.startsWith('http')
      ? path
      : this.baseUrl + (path.replace(/^\//, '') || `h5/report?ticket=${ticket}`);
    // Whoever has the ticket reads the report without a login.
    logDebug('Settlement', `share url=${link.replace(/(ticket=).*/s, '$1')}`);
    return { link };
  }

  async #lookUp(): Promise<number | undefined> {
    const detail = this.settlement.detail.value;
    if (!detail) return undefined;
    const { courseCode } = lessonOf(detail.rxReport);
    const list = await within(this.clock, lookUpMs, this.reports.load());
    if (!list?.ok) {
      logError('Settlement', `lookup cloudId failed: ${list?.message ?? 'no answer'}`);
      return undefined;
    }
    const uuid = textIn(detail.rxReport?.reportUuid);
    const reports = list.data
      .filter((one) => one.id > 0 && (!courseCode || one.courseCode === courseCode))
      .slice(0, newest);
    const report =
      (uuid && reports.find(({ reportUuid }) => reportUuid === uuid)) ||
      reports.find((one) => one.scorePercent === detail.scorePercent && one.durationSec === detail.durationSec);
    return report?.id;
  }
}
