import type { Page } from '@playwright/test';

/** What locks the phone and unlocks it: the page is hidden for real, and gets no frames. */
export async function phoneLock(page: Page) {
  // Playwright has the browser say that somebody looks at each of its pages, and offers no way to end that.
  const { _connection: connection } = page as unknown as Inside;
  const { _mainFrameSession: inside } = connection.toImpl(page).delegate;
  const { _client: client } = inside;
  await client.send('Emulation.setFocusEmulationEnabled', { enabled: false });
  const devTools = await page.context().newCDPSession(page);
  const { windowId } = await devTools.send('Browser.getWindowForTarget');
  const setWindow = (windowState: 'minimized' | 'normal') =>
    devTools.send('Browser.setWindowBounds', { windowId, bounds: { windowState } });
  const isNow = (state: DocumentVisibilityState) =>
    page.waitForFunction((wanted) => document.visibilityState === wanted, state, { polling: 50 });
  return {
    async lock() {
      await setWindow('normal'); // One in full screen can't be minimized.
      await setWindow('minimized');
      await isNow('hidden');
    },
    async unlock() {
      await setWindow('normal');
      await page.bringToFront();
      await isNow('visible');
    },
  };
}

interface Inside {
  _connection: {
    toImpl(page: Page): {
      delegate: { _mainFrameSession: { _client: { send(method: string, values: object): Promise<unknown> } } };
    };
  };
}
