import type { Locator } from '@playwright/test';

/** Lets the time of the page run until something is seen. Its clock must be installed. */
export async function letRunUntil(seen: Locator) {
  while (!(await seen.isVisible())) await seen.page().clock.runFor(1000);
}
