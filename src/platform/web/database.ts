import { openDB, type IDBPDatabase } from 'idb';

/**
 * Opens a database when it is first asked for, and anew when the browser has closed it: phones do so when they are short
 * of memory, and without a new one nothing would be kept until the next start.
 */
export function database(name: string, tables: readonly string[]): () => Promise<IDBPDatabase> {
  let opening: Promise<IDBPDatabase> | undefined;
  const forget = () => (opening = undefined);
  return () => {
    if (!opening) {
      opening = openDB(name, 1, {
        upgrade(fresh) {
          for (const table of tables) fresh.createObjectStore(table);
        },
        terminated: forget,
      });
      opening.catch(forget);
    }
    return opening;
  };
}
