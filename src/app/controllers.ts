import { guarded } from '../platform/log';

/** A class, whatever its constructor takes. */
export type Type<T> = Function & { prototype: T };

/** The moments of its life that a controller may take part in. They come in this order, each once. */
interface Controller {
  onInit?(): void | Promise<void>;
  /** After `onInit`, all that it waits for, and the first frame that could show the result. */
  onReady?(): void | Promise<void>;
  /** Ends everything that was started: timers, subscriptions, requests. */
  onClose?(): void;
}

interface Entry {
  controller: Controller;
  /** It closes with the last of them. */
  views: Set<object>;
}

/** Those of all views that are open. */
export class Controllers {
  #entries: readonly Entry[] = [];

  constructor(private readonly nextFrame: () => Promise<void>) {}

  add<T extends object>(controller: T, view: object): T {
    const entry = { controller, views: new Set([view]) };
    this.#entries = [...this.#entries, entry];
    void this.#begin(entry);
    return controller;
  }

  /** The one that other views have already, or else a new one */
  share<T extends object>(type: Type<T>, make: () => T, view: object): T {
    const entry = this.#entryOf(type);
    if (!entry) return this.add(make(), view);
    entry.views.add(view);
    return entry.controller as T;
  }

  /** The newest of its class: the same page may be open twice, each with a controller of its own. */
  find<T>(type: Type<T>): T | undefined {
    return this.#entryOf(type)?.controller as T | undefined;
  }

  close(view: object) {
    const unused = this.#entries.filter(({ views }) => views.delete(view) && views.size === 0);
    this.#entries = this.#entries.filter((entry) => !unused.includes(entry));
    for (const { controller } of unused) void guarded(controller.constructor.name, () => controller.onClose?.());
  }

  #entryOf(type: Type<unknown>) {
    return this.#entries.findLast(({ controller }) => controller.constructor === type);
  }

  async #begin(entry: Entry) {
    const { controller } = entry;
    await guarded(controller.constructor.name, () => controller.onInit?.());
    if (!controller.onReady) return;
    await this.nextFrame();
    if (!this.#entries.includes(entry)) return; // Its view has closed meanwhile.
    await guarded(controller.constructor.name, () => controller.onReady?.());
  }
}
