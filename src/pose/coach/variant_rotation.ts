/** Picks among the wordings of a text so that each comes up once before any returns, and none twice in a row. */
export class VariantRotation {
  readonly #queues = new Map<string, number[]>();
  readonly #lastPicked = new Map<string, number>();

  constructor(private readonly random: () => number) {}

  /** One of the `candidates`, which are the places of the wordings that fit this time. */
  pick(text: string, candidates: readonly number[]): number {
    let queue = this.#queues.get(text) ?? [];
    if (queue.length === 0 || !queue.every((index) => candidates.includes(index))) {
      queue = this.#shuffled(candidates);
      if (queue.length > 1 && queue[0] === this.#lastPicked.get(text)) queue.push(queue.shift()!);
      this.#queues.set(text, queue);
    }
    const picked = queue.shift()!;
    this.#lastPicked.set(text, picked);
    return picked;
  }

  #shuffled(candidates: readonly number[]) {
    const queue = [...candidates];
    for (let end = queue.length - 1; end > 0; end--) {
      const other = Math.floor(this.random() * (end + 1));
      [queue[end], queue[other]] = [queue[other]!, queue[end]!];
    }
    return queue;
  }
}
