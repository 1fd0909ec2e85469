import { expect, test } from '@playwright/test';

test('neither HTML from outside nor a web page in a frame acts as the app', async ({ page }) => {
  await page.goto('/test');
  await page.getByRole('button', { name: '/html_show' }).click();
  const webPage = page.frameLocator('iframe').getByRole('heading');
  await expect(webPage).toBeVisible();
  await expect(webPage.evaluate(() => parent.document.title)).rejects.toThrow('cross-origin');

  await page.evaluate(async () => {
    const hole = document.createElement('div');
    hole.innerHTML = `<a href="javascript:void(document.title = 'taken over')"></a>
      <img src="/fit/none" onerror="document.title = 'taken over'" />`;
    document.body.append(hole);
    hole.querySelector('a')!.click();
    await new Promise((resolve) => hole.querySelector('img')!.addEventListener('error', resolve));
  });
  await expect(page).toHaveTitle(/^Kestune/);
});
