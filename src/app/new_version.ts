import { effect } from '@preact/signals';
import { registerSW } from 'virtual:pwa-register';
import type { Navigator } from '../platform/navigator';
import { webAppLifecycle } from '../platform/web/app_lifecycle';
import { isCodeMissing } from './later';

/**
 * Keeps the app ready for starts without a connection. A new version is fetched meanwhile, which may take minutes; to
 * show it the app loads anew, but only where nobody loses what they are doing.
 */
export function keepUpToDate(navigator: Navigator) {
  const showNewVersion = () => {
    effect(() => {
      const pages = navigator.stack.value.map((route) => route.name).join();
      const isUnseen = pages === '/main-page' && !webAppLifecycle.isInForeground.value;
      if (pages === '/index' || isUnseen || isCodeMissing.value) location.reload();
    });
  };
  registerSW({ onNeedReload: showNewVersion });
}
