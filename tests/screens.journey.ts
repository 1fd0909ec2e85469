import { expect, test } from '@playwright/test';
import { asMember } from './sign_in';

/** A message's key in place of its text: a word in camel case that is no name of ours. */
const rawText = /(?<![\w/.@-])[a-z]+(?:[A-Z][a-z]+)+(?![\w/(.-])|@[a-z]+\b(?!\.)|undefined|\bNaN\b|\[object/;

/** Several browsers share the work. */
const shares = 3;

for (const [locale, share] of ['en-GB', 'zh-CN'].flatMap((name) =>
  Array.from({ length: shares }, (_, i) => [name, i] as const),
)) {
  test.describe(`${locale}, share ${share + 1} of ${shares}`, () => {
    test.use({ locale });

    test('every screen opens without a fault', async ({ page }) => {
      test.slow();
      const faults: string[] = [];
      let screen = '/';
      page.on('pageerror', (error) => faults.push(`${screen}: ${error}`));
      page.on('console', (message) => {
        if (message.type() === 'error') faults.push(`${screen}: ${message.text()}`);
      });
      await asMember(page);
      await page.goto('/test');
      const buttons = page.getByRole('navigation', { name: 'Screens' }).getByRole('button');
      await expect(buttons.first()).toBeVisible();

      const screens = (await buttons.allTextContents()).filter((_, index) => index % shares === share);
      expect(screens.length).toBeGreaterThan(9);
      for (screen of screens) {
        if (/^\/(test|index|login|main-page)$/.test(screen)) continue; // They take the place of all others.
        await buttons.getByText(screen, { exact: true }).click();
        const layer = page.locator(`[data-layer="${screen}"]`);
        const content = layer.getByText(/\S/).or(layer.locator('iframe')); // A game fills its page.
        await expect(content.filter({ visible: true }).first()).toBeVisible();
        const text = (await layer.innerText()).match(rawText);
        if (text) faults.push(`${screen} shows "${text[0]}"`);

        await page.evaluate(() => history.back());
        await expect(layer)
          .toHaveCount(0, { timeout: 1000 })
          .catch(() => page.goto('/test')); // It asks before it closes, or refuses to.
      }
      expect(faults).toEqual([]);
    });
  });
}
