import type { Page } from '@playwright/test';

const served = '/assets/tts/matcha-icefall-zh-en/';

/** Opens the page that has the app's speech and nothing else, with these files as the coach's voice. */
export async function openCoach(page: Page, voice: Record<string, Buffer>) {
  await page.route(`**${served}**`, (route) => {
    const body = voice[new URL(route.request().url()).pathname.slice(served.length)];
    return body ? route.fulfill({ body }) : route.abort();
  });
  await page.goto('/tests/speech/');
  await page.waitForFunction(() => 'coach' in globalThis);
  await page.locator('html').click(); // Browsers are silent before the first touch.
}
