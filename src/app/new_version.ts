import { effect, signal } from '@preact/signals';
import { registerSW } from 'virtual:pwa-register';
import { guarded } from '../platform/log';
import { missingCode } from '../platform/missing_code';
import type { Navigator } from '../platform/navigator';
import { webAppLifecycle } from '../platform/web/app_lifecycle';
import { isPageMissing } from './later';

const [start] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];

/** A start must not bring one reload after the other: while a release spreads, servers may tell of old and new by turns. */
export const isReloaded = start?.type === 'reload';

/**
 * Keeps the app ready for starts without a connection. A new version is fetched meanwhile, which may take minutes; to
 * show it the app loads anew, but only where nobody loses what they are doing, or where it can't go on: a new version
 * takes the old one's files along.
 */
export function keepUpToDate(navigator: Navigator) {
  const isThere = signal(false);
  registerSW({ onNeedReload: () => (isThere.value = true) });
  effect(() => {
    if (!isThere.value) return;
    const pages = navigator.stack.value.map((route) => route.name).join();
    const isUnseen = pages === '/main-page' && !webAppLifecycle.isInForeground.value;
    if ((pages === '/index' && !isReloaded) || isUnseen || isPageMissing.value) location.reload();
  });
  missingCode.subscribe(() => {
    if (isThere.peek()) location.reload();
    else void guarded('new version', lookForNewVersion);
  });
}

/** By themselves browsers look for one when the app starts, or once a day. */
async function lookForNewVersion() {
  if (await isOutdated()) location.reload();
  else if (navigator.serviceWorker?.controller) await (await navigator.serviceWorker.ready).update();
}

/**
 * Whether a start would bring another version: the service worker may have taken it already, while this window went on or
 * waited for another one to be closed.
 */
export async function isOutdated() {
  const own = document.querySelector<HTMLScriptElement>('script[src*="/assets/"]');
  if (!own) return false; // Work in progress is always the newest.
  const page = await (await fetch('/', { cache: 'no-store' })).text();
  // Some networks shorten pages or add to them; that of a hotel's Wi-Fi is none of ours.
  return /<script[^>]+module/.test(page) && !page.includes(new URL(own.src).pathname);
}
