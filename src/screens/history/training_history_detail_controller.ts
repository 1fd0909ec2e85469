import { computed, effect, signal, untracked } from '@preact/signals';
import { type Clock, wait } from '../../platform/clock';
import { guarded } from '../../platform/log';
import type { Navigator } from '../../platform/navigator';
import { Newest } from '../../platform/newest';
import { clamp } from '../../platform/numbers';
import type { CourseKnowledgeBaseCatalog } from '../../pose/course/course_knowledge_base_catalog';
import type { RxReport } from '../../pose/record/rx_report';
import type { TrainingSessionDetail } from '../../pose/record/training_session_record';
import { hasDiagnosisContent } from '../../report/rx_content';
import { aiReplyMs, hydrateRxForDetail } from '../../report/stored_rx_report';
import type { TrainingHistoryStore } from '../../report/training_history_store';
import { fillMissing } from '../../report/training_rx_report';

/** One training of the phone's history as it stands now. What is stored while it is shown appears by itself. */
export class TrainingHistoryDetailController {
  readonly state = signal<'loading' | 'loaded'>('loading');
  /** The record. One that is deleted while it is shown stays as it was. */
  readonly detail = computed(() => this.history.getDetail(this.id) ?? this.#opened.value);
  /** Its report, with what it lacks filled in as soon as that is known. */
  readonly rxReport = computed(() => {
    const completed = this.#completed.value;
    return completed && completed.of === this.detail.value ? completed.rxReport : this.detail.value?.rxReport;
  });
  readonly #opened = signal<TrainingSessionDetail | undefined>(undefined);
  readonly #completed = signal<{ of: TrainingSessionDetail; rxReport: RxReport } | undefined>(undefined);
  readonly #runs = new Newest();
  #endWatch?: () => void;

  constructor(
    readonly id: string,
    private readonly history: Pick<TrainingHistoryStore, 'load' | 'getDetail' | 'change'>,
    private readonly knowledge: Pick<CourseKnowledgeBaseCatalog, 'load' | 'loadByKbId'>,
    private readonly navigator: Navigator,
    private readonly clock: Clock,
  ) {}

  async onInit() {
    this.#endWatch = effect(() => {
      const detail = this.detail.value;
      const turn = this.#runs.begin();
      if (detail) untracked(() => void this.#complete(detail, turn));
    });
    this.#opened.value = await this.history.load(this.id);
    this.state.value = 'loaded';
  }

  /** Poster and link are made there. */
  share = () => this.navigator.pushAnother('/training_settlement', { id: this.id });

  onClose() {
    this.#endWatch?.();
    this.#runs.cancel();
  }

  async #complete(detail: TrainingSessionDetail, turn: AbortSignal) {
    const now = this.clock.now();
    const rxReport = await guarded('TrainingHistory', () => hydrateRxForDetail(detail, this.knowledge, now));
    if (turn.aborted || !rxReport) return;
    this.#completed.value = { of: detail, rxReport };

    if (rxReport.prescriptionPending === true) {
      // The AI still has time to answer. After that there is no more to wait for.
      await wait(this.clock, clamp(detail.endedAt + aiReplyMs - now, 0, aiReplyMs) + 1, turn);
      if (!turn.aborted) await this.#complete(detail, turn);
    } else if (!detail.rxReport || (hasDiagnosisContent(rxReport) && !hasDiagnosisContent(detail.rxReport))) {
      await this.history.change(detail.id, (stored) => {
        return { rxReport: fillMissing(stored.rxReport ?? {}, rxReport, { diagnosis: true }) };
      });
    }
  }
}
