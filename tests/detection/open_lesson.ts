import type { Page } from '@playwright/test';

/** Opens the page that has the detection alone, with the demo lesson in its files and a detector that is warm. */
export async function openLesson(page: Page) {
  await page.goto('/tests/detection/');
  await page.waitForFunction(() => 'detection' in window);
  await page.locator('html').click(); // Browsers play nothing before the first touch.
  await page.evaluate(async () => {
    const { service, files } = window.detection;
    await files.write('lesson.mp4', await (await fetch('/media/warm_up.mp4')).blob());
    await service.ensureInitialized();
    await service.processVideoAtTime('lesson.mp4', 0);
  });
}
