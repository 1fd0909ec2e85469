import type { Page } from '@playwright/test';

/** A finger that goes down at `y` and then along the distances, down or to the right. */
export async function drag(page: Page, y: number, distances: readonly number[], way: 'x' | 'y' = 'y') {
  const finger = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...at: number[]) =>
    finger.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: at.map((far) => (way === 'x' ? { x: 200 + far, y } : { x: 200, y: y + far })),
    });
  await touch('touchStart', 0);
  for (const down of distances) await touch('touchMove', down);
  await touch('touchEnd');
}
