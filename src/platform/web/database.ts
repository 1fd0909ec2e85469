type Use = <Result>(step: (opened: IDBDatabase) => Promise<Result>) => Promise<Result>;

interface Connection {
  opening: Promise<IDBDatabase>;
  /** Aborted when nothing is answered any more. */
  isOver: AbortSignal;
}

/**
 * Opens a database when it is first used, and anew when the browser has closed it: phones do so when they are short of
 * memory, and without a new one nothing would be kept until the next start. A step that fails may be the first to notice.
 */
export function database(name: string, tables: readonly string[]): Use {
  let newest: Connection | undefined;
  return async (step) => {
    if (!newest || newest.isOver.aborted) newest = connect(name, tables);
    const connection = newest;
    const { opening, isOver } = connection;
    try {
      const opened = await unless(isOver, opening); // A late one must not write what is old by then.
      return await unless(isOver, step(opened));
    } catch (error) {
      if (newest === connection) newest = undefined;
      opening.then(
        (opened) => opened.close(), // On a full disk, each write would else leave one open. What is under way still ends.
        () => {},
      );
      throw error;
    }
  };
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

function connect(name: string, tables: readonly string[]): Connection {
  const place = newestPlace;
  const closed = new AbortController();
  const opening = new Promise<IDBDatabase>((resolve, reject) => {
    const request = (place.frame?.contentWindow ?? globalThis).indexedDB.open(name, 1);
    request.onupgradeneeded = () => {
      for (const table of tables) request.result.createObjectStore(table);
    };
    request.onsuccess = () => {
      request.result.onclose = () => closed.abort(); // A write that was just being committed then is never answered.
      resolve(request.result);
    };
    request.onerror = () => {
      reject(request.error);
      if (request.error?.name === 'AbortError') leave(place);
    };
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
 * a minute. A new frame has answers of its own.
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
