type Use = <Result>(step: (opened: IDBDatabase) => Promise<Result>) => Promise<Result>;

interface Connection {
  opening: Promise<IDBDatabase>;
  /** Aborted when nothing is answered any more. */
  isOver: AbortSignal;
}

/**
 * Opens a database when it is first used, and anew when the browser has closed it: phones do so when they are short of
 * memory, and without a new one nothing would be kept until the next start. A step that fails may be the first to notice.
 * `fill` writes what belongs into one that is created: on a full disk, Chromium deletes them whole.
 */
export function database(name: string, tables: readonly string[], fill = (_created: IDBTransaction) => {}): Use {
  let newest: Connection | undefined;
  return async (step) => {
    if (!newest || newest.isOver.aborted) newest = connect(name, tables, fill);
    const connection = newest;
    const { opening, isOver } = connection;
    try {
      const opened = await unless(isOver, opening); // A late one must not write what is old by then.
      const result = await unless(isOver, step(opened));
      if (hasLackedRoom) void beginNewLog();
      return result;
    } catch (error) {
      hasLackedRoom ||= isForLackOfRoom(error);
      if (newest === connection) newest = undefined;
      opening.then(
        (opened) => opened.close(), // On a full disk, each write would else leave one open. What is under way still ends.
        () => {},
      );
      throw error;
    }
  };
}

let hasLackedRoom = false;
let nextTryAt = 0;
/** What comes out of a frame is no `DOMException` of this window. */
const isForLackOfRoom = (error: unknown) => /QuotaExceededError|UnknownError/.test((error as Error | null)?.name ?? '');

/**
 * Where there was no room for a write, half a record stays in Chromium's log. Before version 156, one of the next starts
 * takes that for damage and deletes all databases. After some megabytes more, Chromium begins a new log.
 */
async function beginNewLog() {
  if (performance.now() < nextTryAt) return;
  nextTryAt = performance.now() + 10_000; // If there isn't enough room yet, this fails, too.
  hasLackedRoom = false;
  const line = 'x'.repeat(25_000); // A longer one would get a file of its own.
  try {
    const opened = await connect('filler', ['lines'], () => {}).opening;
    try {
      for (let count = 0; count < 240; count += 4) {
        const transaction = opened.transaction('lines', 'readwrite');
        for (let place = 0; place < 4; place++) transaction.objectStore('lines').put(line, place);
        await commit(transaction);
      }
    } finally {
      opened.close();
      indexedDB.deleteDatabase('filler');
    }
  } catch {
    hasLackedRoom = true;
  }
}

/** For steps that may be done again. The new database may be closed at once, too, or belong to a window that is left. */
export const patient =
  (use: Use): Use =>
  (step) => {
    const again = () => use(step);
    return again().catch(again).catch(again);
  };

export const answerTo = <Result>(request: IDBRequest<Result>) =>
  new Promise<Result>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

/** Resolves when all that was asked of it is done, and commits that at once. */
export const commit = (transaction: IDBTransaction) =>
  new Promise<void>((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error);
    transaction.commit(); // By itself it would wait for the page, and be undone if the app is ended before that.
  });

function connect(name: string, tables: readonly string[], fill: (created: IDBTransaction) => void): Connection {
  const place = newestPlace;
  const closed = new AbortController();
  const opening = new Promise<IDBDatabase>((resolve, reject) => {
    const request = (place.frame?.contentWindow ?? globalThis).indexedDB.open(name, 1);
    request.onupgradeneeded = () => {
      for (const table of tables) request.result.createObjectStore(table);
      fill(request.transaction!);
    };
    request.onsuccess = () => {
      request.result.onclose = () => closed.abort(); // A write that was just being committed then is never answered.
      resolve(request.result);
    };
    request.onerror = () => {
      reject(request.error);
      if (/AbortError|UnknownError/.test(request.error?.name ?? '')) leave(place);
    };
    // On a full disk, Chromium before version 147 doesn't even refuse it. Else it takes milliseconds.
    AbortSignal.timeout(10_000).onabort = () => request.readyState === 'pending' && leave(place);
  });
  return { opening, isOver: AbortSignal.any([closed.signal, place.left.signal]) };
}

/** Where databases are opened: the app's own window, or a frame. */
interface Place {
  frame?: HTMLIFrameElement;
  left: AbortController;
}
let newestPlace: Place = { left: new AbortController() };

/**
 * When Chromium has closed a database that was just being opened, it answers nothing more in the same window, often for
 * a minute. When it has deleted them all for want of space, it may refuse every opening there, also once there is room.
 * A new frame has answers of its own.
 */
function leave(place: Place) {
  if (place !== newestPlace) return;
  const frame = document.createElement('iframe');
  frame.hidden = true;
  document.documentElement.append(frame);
  newestPlace = { frame, left: new AbortController() };
  place.left.abort();
  place.frame?.remove();
}

function unless<Result>(isOver: AbortSignal, answer: Promise<Result>) {
  return new Promise<Result>((resolve, reject) => {
    const giveUp = () => reject(new DOMException('The browser has closed the database', 'AbortError'));
    isOver.addEventListener('abort', giveUp);
    answer.then(resolve, reject).finally(() => isOver.removeEventListener('abort', giveUp));
  });
}
