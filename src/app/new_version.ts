import { effect, signal } from '@preact/signals';
import { registerSW } from 'virtual:pwa-register';
import { guarded } from '../platform/log';
import { missingCode } from '../platform/missing_code';
import type { Navigator } from '../platform/navigator';
import { webAppLifecycle } from '../platform/web/app_lifecycle';
import { isPageMissing } from './later';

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
    if (pages === '/index' || isUnseen || isPageMissing.value) location.reload();
  });
  missingCode.subscribe(() => {
    if (isThere.peek()) location.reload();
    else void guarded('new version', lookForNewVersion);
  });
}

/** By themselves browsers look for one when the app starts, or once a day. */
async function lookForNewVersion() {
  // The service worker may have taken it already, while this window waited for another one to be closed.
  const page = await (await fetch('/', { cache: 'no-store' })).text();
  const newest = /<script type="module"[^>]* src="([^"]+)"/.exec(page)?.[1]; // None in the page of a hotel's Wi-Fi.
  const own = document.querySelector<HTMLScriptElement>('script[type=module]')!;
  if (newest && !own.src.endsWith(newest)) location.reload();
  else if (navigator.serviceWorker?.controller) await (await navigator.serviceWorker.ready).update();
}
