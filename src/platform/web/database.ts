import { openDB, type IDBPDatabase } from 'idb';

type Use = <Result>(step: (opened: IDBPDatabase) => Promise<Result>) => Promise<Result>;

/**
 * Opens a database when it is first used, and anew when the browser has closed it: phones do so when they are short of
 * memory, and without a new one nothing would be kept until the next start. A step that fails may be the first to notice.
 */
export function database(name: string, tables: readonly string[]): Use {
  let newest: Promise<IDBPDatabase> | undefined;
  return async (step) => {
    const forget = () => {
      if (newest === opening) newest = undefined;
    };
    const opening: Promise<IDBPDatabase> = (newest ??= openDB(name, 1, {
      upgrade(fresh) {
        for (const table of tables) fresh.createObjectStore(table);
      },
      terminated: forget,
    }));
    try {
      const opened = await opening;
      return await unlessClosed(opened, step(opened));
    } catch (error) {
      forget();
      opening.then(
        (opened) => opened.close(), // On a full disk, each write would else leave one open. What is under way still ends.
        () => {},
      );
      throw error;
    }
  };
}

/** For steps that may be done twice: what was under way when the browser closed the database is done again. */
export const patient =
  (use: Use): Use =>
  (step) =>
    use(step).catch(() => use(step));

/** Chromium never answers a write that was just being committed when it closed the database. */
function unlessClosed<Result>(opened: IDBPDatabase, answer: Promise<Result>) {
  return new Promise<Result>((resolve, reject) => {
    const giveUp = () => reject(new DOMException('The browser has closed the database', 'AbortError'));
    opened.addEventListener('close', giveUp);
    answer.then(resolve, reject).finally(() => opened.removeEventListener('close', giveUp));
  });
}
