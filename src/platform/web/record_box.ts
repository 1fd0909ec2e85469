import type { RecordBox } from '../record_box';
import { database } from './database';

export function webRecordBox(name: string): RecordBox {
  const open = database(name, ['records', 'cards']);
  return {
    async readCards() {
      const cards = (await open()).transaction('cards').store;
      const [keys, values] = await Promise.all([cards.getAllKeys(), cards.getAll()]);
      return new Map(keys.map((key, index) => [String(key), values[index]]));
    },

    async read(key) {
      return (await open()).get('records', key);
    },

    async change(key, change) {
      const transaction = (await open()).transaction(['records', 'cards'], 'readwrite');
      const records = transaction.objectStore('records');
      const next = change(await records.get(key));
      const writes = next ? [records.put(next.record, key), transaction.objectStore('cards').put(next.card, key)] : [];
      transaction.commit(); // As in disk.ts
      await Promise.all([...writes, transaction.done]);
    },

    async remove(key) {
      const transaction = (await open()).transaction(['records', 'cards'], 'readwrite');
      const removals = ['records', 'cards'].map((table) => transaction.objectStore(table).delete(key));
      await Promise.all([...removals, transaction.done]);
    },
  };
}
