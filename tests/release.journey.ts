import { expect, test, type Page } from '@playwright/test';
import packageJson from '../package.json' with { type: 'json' };
import { serveRelease } from './release/server';
import { signIn } from './sign_in';

let app: Awaited<ReturnType<typeof serveRelease>>;
test.beforeEach(async () => void (app = await serveRelease()));
test.afterEach(() => app.close());

const takeNewVersion = (page: Page) =>
  page.evaluate(async () => {
    const { serviceWorker } = navigator;
    const isReplaced = new Promise((resolve) => serviceWorker.addEventListener('controllerchange', resolve));
    await (await serviceWorker.ready).update(); // As the browser does once a day.
    await isReplaced;
  });

const consent = (window: Page) => window.getByRole('dialog').getByRole('checkbox');

for (const serviceWorkers of ['allow', 'block'] as const) {
  test.describe(() => {
    test.use({ serviceWorkers });

    test(`whoever is at the login during a release signs in (service worker: ${serviceWorkers})`, async ({ page }) => {
      test.slow(); // The app starts twice, and its service worker fetches all of it twice.
      await page.goto(app.address);
      await page.getByRole('dialog').getByRole('checkbox').check();
      await page.getByRole('button', { name: 'Agree and start' }).click();
      await page.getByPlaceholder('phone number').fill('13800138000');
      await page.getByPlaceholder('code').fill('138000');
      await page.getByRole('checkbox').check();

      if (serviceWorkers === 'allow') await page.evaluate(() => navigator.serviceWorker.ready);
      app.release();
      if (serviceWorkers === 'allow') await takeNewVersion(page);
      const isLoadedAnew = page.waitForEvent('load');
      await page.getByPlaceholder('code').press('Enter');
      await isLoadedAnew;
      // Newcomers are asked who they are, unless they were before the app loaded anew.
      const form = page.getByRole('button', { name: 'Agree and continue' });
      await expect(page.getByRole('navigation').or(form).first()).toBeVisible();
    });
  });
}

for (const copies of ['page', 'page and first files'] as const) {
  test(`newcomers get past old copies whose other files are gone: ${copies}`, async ({ page }) => {
    app.releaseBehindOldPage(copies);
    await page.goto(app.address);
    await expect(consent(page)).toBeVisible();
  });
}

test('a script that a network adds to the page may be missing', async ({ page }) => {
  await page.route(app.address, async (route) => {
    const response = await route.fetch();
    const added = '<script type="module" src="/added.js"></script>';
    await route.fulfill({ response, body: (await response.text()).replace('<head>', `<head>${added}`) });
  });
  await page.goto(app.address);
  await consent(page).check();
  await page.waitForTimeout(4000); // Where the app's own first script is missing, the page starts anew after three seconds.
  await expect(consent(page)).toBeChecked();
});

test.describe(() => {
  test.use({ serviceWorkers: 'allow' });

  test('a window that waits for another one during a release takes the new version', async ({ page, context }) => {
    test.slow();
    await page.goto(app.address);
    await expect(consent(page)).toBeVisible();
    await page.evaluate(() => navigator.serviceWorker.ready);
    const second = await context.newPage();
    await second.goto(app.address);
    await expect(second.getByText('The app is open in another window.')).toBeVisible();

    app.release();
    await takeNewVersion(page);
    await page.close();
    await expect(consent(second)).toBeVisible(); // Its code went with the old version.
  });

  test('an old copy of the page, handed out during a release, shuts nobody out', async ({ page, context }) => {
    await page.goto(app.address);
    await expect(consent(page)).toBeVisible();
    await page.evaluate(() => navigator.serviceWorker.ready);
    app.releaseBehindOldPage();
    await takeNewVersion(page);
    await context.setOffline(true);
    await page.goto(app.address);
    await expect(consent(page)).toBeVisible();
  });

  test('whoever asks for a new version gets it at once', async ({ browser }) => {
    const page = await (await browser.newContext({ baseURL: app.address })).newPage();
    await signIn(page);
    await page.evaluate(() => navigator.serviceWorker.ready);
    for (const name of ['My Space', 'Settings', 'About Us']) await page.getByRole('button', { name }).click();
    const check = page.getByRole('button', { name: 'Check for version updates' });
    await check.click();
    await expect(page.getByText('It is already the latest version!')).toBeVisible();

    app.release();
    await check.click();
    const isLoadedAnew = page.waitForEvent('load');
    await page.getByRole('button', { name: 'Update Now' }).click();
    await isLoadedAnew;
    await expect(page.getByRole('navigation')).toBeVisible();
    await expect(page.locator('script[src*="-v1"]')).toHaveCount(1);
  });

  test('a page that can’t start any more is replaced as soon as there is a new version', async ({ page }) => {
    await page.goto(app.address);
    await expect(consent(page)).toBeVisible();
    await page.evaluate(async () => {
      await navigator.serviceWorker.ready;
      const kept = await caches.open((await caches.keys()).find((name) => name.includes('precache'))!);
      const { url } = (await kept.keys()).find((file) => /index-[^/]*html/.test(file.url))!;
      await kept.put(url, new Response('<html>', { headers: { 'content-type': 'text/html' } }));
    });
    await page.reload();
    await expect(page.locator('script')).toHaveCount(0);
    app.release();
    await page.reload();
    await expect(consent(page)).toBeVisible();
  });
});

test('an update brings all that has changed, and what the next training needs', async ({ request }) => {
  const worker = await (await request.get('/sw.js')).text();
  const neverFetchedAgain = [...worker.matchAll(/"revision":null,"url":"([^"]+)"/g)].map(([, file]) => file!);
  const isNamedAfterContent = (file: string) => /^\w+\/[^/]+-[\w-]{8}\.\w+$/.test(file);
  expect(neverFetchedAgain.filter((file) => !isNamedAfterContent(file))).toEqual([]);
  expect(neverFetchedAgain.join()).toContain('engines/pose_worker-'); // There may be no connection then.
});

test('the licences of all that is built in come along', async ({ request }) => {
  const files = ['app.md', 'service_worker.md', 'detector.txt', 'speech_engine.txt'];
  const texts = await Promise.all(files.map(async (file) => (await request.get(`/licences/${file}`)).text()));
  expect(Object.keys(packageJson.dependencies).filter((name) => !texts.join().includes(name))).toEqual([]);
});
