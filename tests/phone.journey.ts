import { expect, test } from '@playwright/test';

const isFullScreen = () => document.fullscreenElement !== null;

test('a view becomes a picture that can be kept, and a text is copied', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await page.emulateMedia({ reducedMotion: 'reduce' }); // Has style rules of its own.
  await page.goto('/test');
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await button('Draw it').click();
  const picture = page.getByAltText('As it was drawn');
  await expect(picture).toBeVisible();
  // Dark at its edges, with a green figure, a red logo and white letters: nothing of it was left out.
  const colours = await picture.evaluate(async (image: HTMLImageElement) => {
    await image.decode();
    const canvas = new OffscreenCanvas(image.naturalWidth, image.naturalHeight);
    const drawing = canvas.getContext('2d')!;
    drawing.drawImage(image, 0, 0);
    const { data } = drawing.getImageData(0, 0, canvas.width, canvas.height);
    const found = { dark: 0, green: 0, red: 0, white: 0 };
    for (let at = 0; at < data.length; at += 4) {
      const [red, green, blue] = [data[at]!, data[at + 1]!, data[at + 2]!];
      if (red < 70 && green < 50) found.dark++;
      else if (green > 150 && blue < 60) found.green++;
      else if (red > 200 && green < 120) found.red++;
      else if (blue > 240) found.white++;
    }
    return Object.values(found).map((pixels) => pixels > 500);
  });
  expect(colours).toEqual([true, true, true, true]);

  const download = page.waitForEvent('download');
  await button('Save picture').click();
  expect((await download).suggestedFilename()).toBe('poster.png');
  await button('Copy text').click();
  await expect.poll(() => page.evaluate(() => navigator.clipboard.readText())).toBe('Come and train along');
});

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
