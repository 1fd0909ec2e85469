import { translate, translateWithParams, type MessageKey } from '../l10n/translate';
import type { Navigator } from '../platform/navigator';
import { clamp } from '../platform/numbers';

/** One to so many, with `first` chosen to begin with; undefined when the person keeps to what is. */
export async function askMinutes(navigator: Navigator, title: MessageKey, most: number, first = 1) {
  const items = Array.from({ length: most }, (_, index) => translateWithParams('wholeMinutes', { m: index + 1 }));
  const preset = clamp(Math.round(first), 1, most) - 1;
  const index = await navigator.push('KoSelectDialog', { title: translate(title), items, index: preset });
  return index === undefined ? undefined : index + 1;
}
