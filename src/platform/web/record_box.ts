import type { RecordBox } from '../record_box';
import { answerTo, commit, database, patient } from './database';

const tables = ['records', 'cards'];

export function webRecordBox(name: string): RecordBox {
  const use = patient(database(name, tables));
  return {
    readCards: () =>
      use(async (opened) => {
        const cards = opened.transaction('cards').objectStore('cards');
        const [keys, values] = await Promise.all([answerTo(cards.getAllKeys()), answerTo(cards.getAll())]);
        return new Map(keys.map((key, index) => [String(key), values[index]]));
      }),

    read: (key) => use((opened) => answerTo(opened.transaction('records').objectStore('records').get(key))),

    change: (key, change) =>
      use(async (opened) => {
        const transaction = opened.transaction(tables, 'readwrite');
        const records = transaction.objectStore('records');
        const next = change(await answerTo(records.get(key)));
        if (next) {
          records.put(next.record, key);
          transaction.objectStore('cards').put(next.card, key);
        }
        await commit(transaction);
      }),

    remove: (key) =>
      use(async (opened) => {
        const transaction = opened.transaction(tables, 'readwrite');
        for (const table of tables) transaction.objectStore(table).delete(key);
        await commit(transaction);
      }),
  };
}
