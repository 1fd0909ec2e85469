import { expect, test, type Page } from '@playwright/test';

const pressBack = (page: Page) => page.evaluate(() => history.back());

/** Goes to what the web page links to. While the page comes in, it takes no taps. */
async function followLink(page: Page) {
  await page.locator('[data-layer="/html_show"]').getByRole('button', { name: 'Back' }).click({ trial: true });
  await page.frameLocator('iframe').getByRole('link').click();
}

test.beforeEach(async ({ page }) => {
  await page.route('**/veltrano_website/*', (route) =>
    route.fulfill({ contentType: 'text/html', body: '<h1>First</h1><a href="/media/second">Next</a>' }),
  );
  await page.route('**/media/second', (route) => route.fulfill({ contentType: 'text/html', body: '<h1>Second</h1>' }));
  await page.goto('/test');
});

test('back goes through what was opened inside a web page, then out of it, then out of the sheet below', async ({
  page,
}) => {
  await page.getByRole('button', { name: 'PrivacyPolicyDialog' }).click();
  const sheet = page.getByRole('dialog');
  await sheet.getByRole('checkbox').check();
  await sheet.getByRole('button', { name: 'Privacy Policy' }).click();

  const webPage = page.frameLocator('iframe');
  const waysBack = [() => pressBack(page), () => page.getByRole('button', { name: 'Back' }).last().click()];
  for (const goBack of waysBack) {
    await followLink(page);
    await expect(webPage.getByRole('heading')).toHaveText('Second');
    // What comes from the app's own address must not get at what the app keeps.
    expect(
      await page
        .frames()
        .at(-1)!
        .evaluate(() => origin),
    ).toBe('null');
    await goBack();
    await expect(webPage.getByRole('heading')).toHaveText('First');
  }
  await pressBack(page);
  await expect(page.locator('iframe')).toHaveCount(0);
  await expect(sheet.getByRole('checkbox')).toBeChecked();
  await pressBack(page);
  await expect(sheet).toHaveCount(0);
});

test('after a reload, back still closes one thing at a time', async ({ page }) => {
  await page.getByRole('button', { name: 'PrivacyPolicyDialog' }).click();
  await page.getByRole('button', { name: 'User Agreement' }).click();
  await followLink(page);
  await page.reload();

  await page.getByRole('button', { name: 'KoSelectDialog2' }).click();
  await pressBack(page);
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByRole('heading', { name: 'TestView' })).toBeVisible();
});

test('the second of two quick taps neither closes nor answers what the first has opened', async ({ page }) => {
  const opener = page.getByRole('button', { name: 'KoSelectDialog2' });
  await opener.scrollIntoViewIfNeeded();
  const { x, y } = (await opener.boundingBox())!;
  const tap = () => page.touchscreen.tap(x + 20, y + 10);
  await Promise.all([tap(), tap()]); // One after the other they wouldn't be quick on a busy machine.
  await page.getByRole('dialog').getByRole('button').first().click({ trial: true }); // It has come to rest, and stays.
  await expect(page.getByRole('dialog')).toBeVisible();
});

test('a page with a fault says so and leads back', async ({ page }) => {
  const broken = 'export const PostureBaseline = () => { throw new Error("a fault") };';
  await page.route('**/assets/posture_pages-*.js', (route) =>
    route.fulfill({ contentType: 'text/javascript', body: broken }),
  );
  await page.getByRole('button', { name: '/posture_baseline' }).click();
  await expect(page.getByText('Something went wrong on this page.')).toBeVisible();
  await page.getByRole('button', { name: 'Back' }).last().click();
  await expect(page.getByText('Something went wrong')).toHaveCount(0);
  await page.getByRole('button', { name: '/register' }).click();
  await expect(page.getByPlaceholder('phone number')).toBeVisible();
});
