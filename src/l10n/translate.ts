import { signal } from '@preact/signals';
import type { en } from './en';

export type MessageKey = keyof typeof en;
export type Locale = 'en' | 'zh-CN';
type Table = Readonly<Partial<Record<MessageKey, string>>>;

/** The first screens need few texts and wait for nothing else; all other pages wait for the whole table. */
const sources: Record<Locale, Record<'first' | 'whole', () => Promise<Table>>> = {
  en: {
    first: async () => (await import('./en/first_screen')).firstScreen,
    whole: async () => (await import('./en')).en,
  },
  'zh-CN': {
    first: async () => (await import('./zh_cn/first_screen')).firstScreen,
    whole: async () => (await import('./zh_cn')).zhCN,
  },
};
const fallback: Locale = 'zh-CN';
const tables: Partial<Record<Locale, Table>> = {};
const wholeTables = new Set<Locale>();

/** Read by every `translate`, so that changing it draws each visible text again. Its table must be loaded before. */
export const locale = signal<Locale>(fallback);

/** Only the tables that were shown are ever fetched. */
export async function loadFirstTexts(wanted: Locale) {
  tables[wanted] ??= await sources[wanted].first();
}

export async function loadTexts(wanted: Locale) {
  if (wholeTables.has(wanted)) return;
  tables[wanted] = await sources[wanted].whole();
  wholeTables.add(wanted);
}

/** The texts of all areas are there, not only those of the first screens. */
export const hasAllTexts = (wanted: Locale) => wholeTables.has(wanted);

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
