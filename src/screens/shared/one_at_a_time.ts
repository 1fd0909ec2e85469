import { signal } from '@preact/signals';

/** Does what a button asks for, and nothing more until that is done: a second tap would do it twice. */
export class OneAtATime {
  readonly isBusy = signal(false);

  async run(work: () => Promise<unknown>) {
    if (this.isBusy.value) return;
    this.isBusy.value = true;
    try {
      await work();
    } finally {
      this.isBusy.value = false;
    }
  }
}
