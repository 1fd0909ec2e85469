import { signal } from '@preact/signals';
import type { Navigator } from '../../platform/navigator';
import type { TrainingHistoryStore } from '../../report/training_history_store';

export class TrainingHistoryController {
  readonly state = signal<'loading' | 'shown'>('loading');

  constructor(
    private readonly history: Pick<TrainingHistoryStore, 'ready' | 'listSessions'>,
    private readonly navigator: Navigator,
  ) {}

  async onInit() {
    await this.history.ready;
    this.state.value = 'shown';
  }

  /** Newest first, and always as they stand: a summary that the AI writes late shows by itself. */
  get sessions() {
    return this.history.listSessions();
  }

  /** For those who are used to pulling lists down. There is nothing that they could miss. */
  refresh = () => this.history.ready;

  open = (id: string) => this.navigator.push('/training_history_detail', { id });
}
