import type { RecordBox } from '../record_box';
import { database, patient } from './database';

export function webRecordBox(name: string): RecordBox {
  const use = patient(database(name, ['records', 'cards']));
  return {
    readCards: () =>
      use(async (opened) => {
        const cards = opened.transaction('cards').store;
        const [keys, values] = await Promise.all([cards.getAllKeys(), cards.getAll()]);
        return new Map(keys.map((key, index) => [String(key), values[index]]));
      }),

    read: (key) => use((opened) => opened.get('records', key)),

    change: (key, change) =>
      use(async (opened) => {
        const transaction = opened.transaction(['records', 'cards'], 'readwrite');
        const records = transaction.objectStore('records');
        const next = change(await records.get(key));
        const writes = next
          ? [records.put(next.record, key), transaction.objectStore('cards').put(next.card, key)]
          : [];
        transaction.commit(); // As in disk.ts
        await Promise.all([...writes, transaction.done]);
      }),

    remove: (key) =>
      use(async (opened) => {
        const transaction = opened.transaction(['records', 'cards'], 'readwrite');
        const removals = ['records', 'cards'].map((table) => transaction.objectStore(table).delete(key));
        await Promise.all([...removals, transaction.done]);
      }),
  };
}
