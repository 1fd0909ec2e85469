/**
 * Tells overlapping loads apart: only the newest may write its result.
 *
 *     const turn = this.#loads.begin();
 *     const reply = await this.net.courses({ signal: turn });
 *     if (turn.aborted) return;
 */
export class Newest {
  #turn?: AbortController;

  /** Ends the turn that ran before. */
  begin(): AbortSignal {
    this.cancel();
    this.#turn = new AbortController();
    return this.#turn.signal;
  }

  /** Nothing that is still under way may write any more. */
  cancel() {
    this.#turn?.abort();
  }
}
