/** What the app needs of the browser's history. */
export interface HistoryPort {
  depth(): number;
  push(depth: number): void;
  /** Moves the app's own entries. Arrives later, as a call of `onMove`. */
  go(steps: number): void;
  /** As the phone's button: one step back in whatever moved last, pages inside frames included. */
  pressBack(): void;
  onMove(listener: (depth: number) => void): void;
  /** Calls back at every touch, click or key of the person. */
  onTouch(listener: () => void): void;
}

interface Mirrored {
  depth(): number;
  back(): void;
}

/**
 * Keeps the browser's history as deep as the stack of routes, so that the phone's back button works. The stack is the
 * truth and only its depth is copied: whatever the browser does, the next `follow` puts it right.
 */
export class HistoryMirror {
  #depth: number;
  /** The depth that the browser was last asked to go to, until it has arrived somewhere. */
  #goal?: number;
  /**
   * Chromium's back button skips all entries made without a touch, and so would leave the app at one press. New
   * entries therefore wait for the next touch.
   */
  #wasTouched = false;

  constructor(
    private readonly history: HistoryPort,
    private readonly stack: Mirrored,
  ) {
    this.#depth = history.depth();
    history.onMove((depth) => this.#moved(depth));
    history.onTouch(() => {
      this.#wasTouched = true;
      this.follow();
    });
    if (this.#depth > 0) this.follow(); // After a reload the entries of the last run are still there.
  }

  follow() {
    if (this.#goal !== undefined) return;
    const wanted = this.stack.depth();
    while (this.#wasTouched && this.#depth < wanted) this.history.push(++this.#depth);
    if (this.#depth > wanted) this.#goTo(wanted);
  }

  pressBack() {
    if (this.#depth > 0) this.history.pressBack();
    else this.stack.back();
  }

  #goTo(depth: number) {
    this.#goal = depth;
    this.history.go(depth - this.#depth);
  }

  #moved(depth: number) {
    const before = this.#depth;
    // Whoever arrives further back while the browser is asked forward has pressed twice while the app was busy.
    const wasOurs = this.#goal !== undefined && (depth >= before || before >= this.#goal);
    this.#goal = undefined;
    this.#depth = depth;
    if (!wasOurs) {
      this.#wasTouched = false;
      if (depth < before) this.stack.back(); // One route, however many entries the browser skipped.
      // A route that stayed gets its entry back, which still lies ahead. Or whoever pressed on would leave the app.
      const kept = Math.min(before, this.stack.depth());
      if (depth < kept) this.#goTo(kept);
    }
    this.follow();
  }
}
