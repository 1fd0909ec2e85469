import { expect, test } from '@playwright/test';
import { signIn } from './sign_in';

const isFullScreen = () => document.fullscreenElement !== null;

test('full screen that the phone has ended is asked for again at the next touch', async ({ page }) => {
  await page.goto('/tests/video/');
  await page.waitForFunction(() => 'lessons' in globalThis);
  await page.evaluate(() => {
    const { screenMode } = lessons;
    screenMode.onLeft(() => document.body.append('left'));
    screenMode.show('landscape');
  });
  await page.waitForFunction(isFullScreen);
  await page.evaluate(() => document.exitFullscreen()); // As the phone's own gesture does.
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

test('a swipe to the side stays in the app', async ({ page }) => {
  await signIn(page);
  const tab = (name: string) => page.getByRole('navigation').getByRole('button', { name });
  const finger = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...at: number[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: at.map((x) => ({ x, y: 15 })) });
  for (const name of ['AI Class', 'My Space']) {
    await tab(name).click();
    await touch('touchStart', 50);
    for (const x of [110, 170, 230, 290, 350]) await touch('touchMove', x);
    await touch('touchEnd');
    await expect(tab(name)).toHaveAttribute('aria-current', 'page');
  }
});
