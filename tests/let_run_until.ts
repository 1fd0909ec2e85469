import type { Locator } from '@playwright/test';

/** Lets the time of the page run until something is seen. Its clock must be installed. What is loading gets real time. */
export async function letRunUntil(seen: Locator) {
  const page = seen.page();
  const loading = page.getByRole('progressbar').first();
  while (!(await seen.isVisible())) if (!(await loading.isVisible())) await page.clock.runFor(1000);
}
