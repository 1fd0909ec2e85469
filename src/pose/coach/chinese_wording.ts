import { type Locale, type MessageKey, locale, translate } from '../../l10n/translate';
import { zhCN } from '../../l10n/zh_cn';

const coachingKeys = (Object.keys(zhCN) as MessageKey[]).filter((key) => key.startsWith('coaching'));
const wordings: Partial<Record<Locale, Map<string, string>>> = {};

/**
 * How a coaching line of the current language reads in Chinese, for rules that look for Chinese words; numbers are left
 * out. A line that is none of ours, such as a course's own hint, comes back as it is.
 */
export function chineseWording(line: string) {
  const known = (wordings[locale.value] ??= wordingsOfCurrentLanguage());
  return known.get(withoutNumbers(line)) ?? line;
}

/** A line that exists as Chinese data, in the current language if our messages have it, too. */
export function inCurrentLanguage(chineseLine: string) {
  const key = coachingKeys.find((one) => zhCN[one] === chineseLine);
  return key ? translate(key) : chineseLine;
}

function wordingsOfCurrentLanguage() {
  return new Map(
    coachingKeys.flatMap((key) => {
      const chinese = zhCN[key].split('|');
      const shown = translate(key).split('|');
      return shown.map((variant, index) => [withoutNumbers(variant), chinese[index] ?? chinese[0]!] as const);
    }),
  );
}

/** Makes a line with its numbers filled in the same as the message that it was made from. */
const withoutNumbers = (line: string) => line.replace(/\{deg\}|@[a-z]+|\d+(?:\.\d+)?/g, '#');
