import { translate, translateWithParams, type MessageKey } from '../l10n/translate';
import type { Navigator } from '../platform/navigator';

/** One to so many; undefined when the person keeps to what is. */
export async function askMinutes(navigator: Navigator, title: MessageKey, most: number) {
  const items = Array.from({ length: most }, (_, index) => translateWithParams('wholeMinutes', { m: index + 1 }));
  const index = await navigator.push('KoSelectDialog', { title: translate(title), items, index: 0 });
  return index === undefined ? undefined : index + 1;
}
