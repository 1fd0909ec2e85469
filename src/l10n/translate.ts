import { signal } from '@preact/signals';
import type { en } from './en';

export type MessageKey = keyof typeof en;
export type Locale = 'en' | 'zh-CN' | 'zh';
type Table = Readonly<Record<MessageKey, string>>;

const sources: Record<Locale, () => Promise<Table>> = {
  en: async () => (await import('./en')).en,
  'zh-CN': async () => (await import('./zh_cn')).zhCN,
  zh: async () => (await import('./zh')).zh,
};
const fallback: Locale = 'zh-CN';
const tables: Partial<Record<Locale, Table>> = {};

/** Read by every `translate`, so that changing it draws each visible text again. Its table must be loaded before. */
export const locale = signal<Locale>(fallback);

/** Only the tables that were shown are ever fetched. */
export async function loadTable(wanted: Locale) {
  tables[wanted] ??= await sources[wanted]();
}

/** English for English phones, simplified Chinese for all others. */
export function resolveLocale(phoneLanguage: string | undefined): Locale {
  return phoneLanguage?.toLowerCase().split('-')[0] === 'en' ? 'en' : fallback;
}

export function translate(key: MessageKey) {
  return translateText(key);
}

/** For texts that may be a key or already a sentence, such as one from the server: that comes back as it is. */
export function translateText(text: string) {
  const key = text as MessageKey;
  return tables[locale.value]?.[key] ?? tables[fallback]?.[key] ?? text;
}

/** Puts values in the place of their names, in the order given: `{ m: 3 }` fills "@m min". */
export function translateWithParams(key: MessageKey, params: Record<string, string | number>) {
  return Object.entries(params).reduce(
    (text, [name, value]) => text.replaceAll(`@${name}`, () => String(value)),
    translate(key),
  );
}
