import { expect, type Locator, test } from '@playwright/test';
import { drag } from './drag';
import { asMember, signIn } from './sign_in';

const isFullScreen = () => document.fullscreenElement !== null;

test('full screen that the phone has ended is asked for again at the next touch', async ({ page }) => {
  // As on a tablet that doesn't turn.
  await page.addInitScript(() => Object.assign(ScreenOrientation.prototype, { lock: () => new Promise(() => {}) }));
  await page.goto('/tests/video/');
  await page.waitForFunction(() => 'lessons' in globalThis);
  await page.evaluate(() => {
    const { screenMode } = lessons;
    screenMode.onLeft(() => document.body.append('left'));
    screenMode.show('landscape');
  });
  await page.waitForFunction(isFullScreen);
  await page.evaluate(async () => {
    await new Promise(requestAnimationFrame); // The page first hears that it got there.
    await document.exitFullscreen(); // As the phone's own gesture does.
  });
  await expect(page.getByText('left')).toBeVisible();
  await page.getByText('left').click();
  await page.waitForFunction(isFullScreen);

  await page.evaluate(() => lessons.screenMode.show('portrait'));
  await page.waitForFunction(() => document.fullscreenElement === null);
  await expect(page.getByText('leftleft')).toBeHidden(); // Our own way out is no news.
});

test('a file whose content breaks off leaves nothing behind, and an old one stays', async ({ page }) => {
  await page.goto('/tests/video/');
  await page.waitForFunction(() => 'lessons' in globalThis);
  const kept = await page.evaluate(async () => {
    const { files } = lessons;
    const broken = () =>
      new ReadableStream<Uint8Array<ArrayBuffer>>({
        pull(controller) {
          controller.enqueue(new Uint8Array(9));
          controller.error(new Error('connection lost'));
        },
      });
    await files.write('notes/old', new Blob(['whole']));
    const outcomes = await Promise.allSettled(['notes/old', 'notes/new'].map((path) => files.write(path, broken())));
    return [
      outcomes.map(({ status }) => status),
      await files.list('notes'),
      await (await files.read('notes/old'))?.text(),
    ];
  });
  expect(kept).toEqual([['rejected', 'rejected'], ['old'], 'whole']);
});

test('files find their place also on phones that refuse to move them', async ({ page }) => {
  await page.addInitScript(() => {
    const move = () => Promise.reject(new DOMException('', 'NotAllowedError'));
    Object.assign(FileSystemFileHandle.prototype, { move });
  });
  await page.goto('/tests/video/');
  await page.waitForFunction(() => 'lessons' in globalThis);
  const kept = await page.evaluate(async () => {
    const { files } = lessons;
    await files.write('unfinished/lesson', new Blob(['film']));
    await files.rename('unfinished/lesson', 'finished/lesson');
    return [await files.list('unfinished'), await (await files.read('finished/lesson'))?.text()];
  });
  expect(kept).toEqual([[], 'film']);
});

test('a swipe to the side stays in the app, in older browsers too', async ({ page, playwright }, { project }) => {
  const args = ['--disable-blink-features=PropagateOverscrollBehaviorFromRoot'];
  const older = await playwright.chromium.launch({ ...project.use.launchOptions, args });
  // Not every browser here leaves a page at a swipe. What would make one do so moves a page around the app.
  const body = `<meta name="viewport" content="width=device-width, minimum-scale=1">
    <body style="width: 3000px; height: 3000px"><iframe src="/test" style="position: fixed"></iframe>`;
  for (const around of [page, await older.newPage(project.use)]) {
    await around.route('/around', (route) => route.fulfill({ contentType: 'text/html', body }));
    await around.goto('/around');
    await (await around.context().newCDPSession(around)).send('Page.resetNavigationHistory'); // Or some would go back.
    const app = around.frameLocator('iframe');
    await expect(app.getByRole('heading', { name: 'TestView' })).toBeVisible();
    // Older browsers keep a swipe only in a frame that could move itself.
    await app.locator('body').evaluate((element) => (element.style.padding = '100vmax'));
    await around.evaluate(() => scrollTo(1000, 1000));

    await drag(around, 30, [60, 120, 180], 'x');
    await drag(around, 600, [60, 120, 180]); // Beside the app: the page can move.
    await around.waitForFunction(() => scrollY < 1000);
    expect(await around.evaluate(() => scrollX)).toBe(1000);
  }
  await older.close();
});

test('a phone on its side, or half of its screen, shows all of a page to whoever scrolls', async ({ page }) => {
  await page.setViewportSize({ width: 740, height: 290 });
  await asMember(page);
  const lowest: Record<string, (screen: Locator) => Locator> = {
    ReportLinkDialog: (dialog) => dialog.getByRole('button', { name: 'Close' }),
    '/rank': (board) => board.getByRole('listitem').first(),
    '/new_common_bind': (search) => search.getByRole('button', { name: 'Start scanning' }),
    '/manual_bind': (list) => list.getByRole('button', { name: 'Body scale' }),
  };
  for (const [name, find] of Object.entries(lowest)) {
    await page.goto('/test');
    await page.getByRole('button', { name, exact: true }).click();
    const wanted = find(page.locator(`[data-layer="${name}"]`));
    await expect(wanted).toBeVisible();
    await page.mouse.move(370, 100);
    await expect(async () => {
      await page.mouse.wheel(0, 1000); // Of no effect while the screen comes in
      await expect(wanted).toBeInViewport({ ratio: 1, timeout: 1000 });
    }).toPass();
  }
});

test('where nothing moves, no frame is made', async ({ browser, context, page }) => {
  const framesInASecond = async () => {
    await browser.startTracing(page, { categories: ['disabled-by-default-devtools.timeline.frame'] });
    await new Promise((resolve) => setTimeout(resolve, 1000));
    return String(await browser.stopTracing()).split('"BeginMainThreadFrame"').length - 1;
  };
  await signIn(page);
  await page.getByRole('button', { name: 'My Space' }).click();
  await expect.poll(framesInASecond).toBeLessThan(5);

  await page.getByRole('navigation').getByRole('button', { name: 'AI Class' }).click();
  await page.getByRole('button', { name: 'Leaderboard' }).click();
  const mainPage = page.locator('[data-layer="/main-page"]');
  await expect(mainPage).toBeHidden();
  const courses = mainPage.getByText('体态管理', { exact: true });
  await context.setOffline(true);
  await expect(courses).toHaveCount(0);
  await context.setOffline(false);
  await expect(courses).toHaveCount(1); // The tabs are made anew, though another page covers them.
  await expect.poll(framesInASecond).toBeLessThan(5);
});
