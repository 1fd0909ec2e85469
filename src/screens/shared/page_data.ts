import { batch, signal } from '@preact/signals';
import type { Reply } from '../../backend/reply';
import { Newest } from '../../platform/newest';
import { showFailure } from './show_failure';

/** For loads that nobody waits for, and pages that say themselves what didn't arrive. */
export const silently = () => {};

/**
 * What a page shows once it has arrived; `PageDataView` shows the time until then. Only the newest load writes, and one
 * that fails leaves what is shown.
 *
 *     readonly reports = new PageData(() => this.net.trainingReportList());
 *     onInit = this.reports.load;
 *     onClose = this.reports.onClose;
 */
export class PageData<T> {
  /** Undefined until something has arrived. Pages may change it, as when an entry is deleted. */
  readonly data = signal<T | undefined>(undefined);
  readonly state = signal<'loading' | 'failed' | 'shown'>('loading');
  /** Also while something older is shown */
  readonly isBusy = signal(false);
  readonly #loads = new Newest();
  #isClosed = false;

  /** `tell` says why a load failed, or is `silently`. */
  constructor(
    private readonly ask: (turn: AbortSignal) => Promise<Reply<T>>,
    private readonly tell: typeof showFailure = showFailure,
  ) {}

  /** The first load, another try, or a refresh of what is shown. */
  load = async () => {
    if (this.#isClosed) return; // A page that was left while it saved a bookmark would still load anew.
    const turn = this.#loads.begin();
    this.isBusy.value = true;
    if (this.data.value === undefined) this.state.value = 'loading';
    const reply = await this.ask(turn);
    if (turn.aborted) return;
    batch(() => {
      this.isBusy.value = false;
      if (reply.ok) this.data.value = reply.data;
      this.state.value = this.data.value === undefined ? 'failed' : 'shown';
    });
    if (!reply.ok) this.tell(reply);
  };

  /** After another choice, such as a tab: what is shown doesn't belong to it. */
  loadAnother = () => {
    this.data.value = undefined;
    return this.load();
  };

  onClose = () => {
    this.#isClosed = true;
    this.#loads.cancel();
  };
}
