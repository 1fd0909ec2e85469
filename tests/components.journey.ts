import { expect, test, type Page } from '@playwright/test';
import { drag } from './drag';

/** Opens a dialog from the page that shows all components. */
async function open(page: Page, name: string) {
  await page.getByRole('button', { name, exact: true }).click();
  const dialog = page.locator('[data-layer]').getByRole(/Comfirm/.test(name) ? 'alertdialog' : 'dialog');
  await expect(dialog).toBeVisible();
  return dialog;
}

/** Waits until the app has started: a timer that it set with the old clock, it couldn't cancel with the new one. */
async function takeClock(page: Page) {
  await expect(page.getByRole('heading', { name: 'TestView' })).toBeVisible();
  await page.clock.install();
}

const answer = (page: Page, text: string) =>
  expect(page.getByRole('status').getByText(`Answer: ${text}`)).toBeVisible();

test.beforeEach(({ page }) => page.goto('/test'));

test('a sheet stays when tapped beside and goes without an answer when dragged down', async ({ page }) => {
  const sheet = await open(page, 'KoBottomComfirmDialog');
  await sheet.click({ trial: true }); // Waits until it has risen.
  await page.touchscreen.tap(200, 60);
  await expect(sheet).toBeVisible();

  const { y } = (await sheet.boundingBox())!;
  await drag(page, y + 20, [40, 80, 120, 160]);
  await expect(sheet).toBeHidden();
  await expect(page.getByText('Answer')).toBeHidden();
  await expect(page.getByRole('button', { name: 'KoBottomComfirmDialog' })).toBeFocused();
});

test('a sheet that needs an answer stays until its opener closes it', async ({ page }) => {
  await takeClock(page);
  const opener = page.getByRole('button', { name: 'Closes by itself' });
  await opener.scrollIntoViewIfNeeded();
  await page.clock.pauseAt(Date.now() + 60_000);
  await opener.click();
  const sheet = page.getByRole('alertdialog');
  await sheet.click({ trial: true });
  const { y } = (await sheet.boundingBox())!;
  await drag(page, y + 20, [40, 80, 120, 160]);
  await page.touchscreen.tap(200, 60);
  await page.keyboard.press('Escape');
  await expect(sheet).toBeInViewport({ ratio: 1 });
  await page.clock.runFor(3000);
  await page.clock.resume();
  await expect(sheet).toBeHidden();
  await expect(page.getByText('Answer')).toBeHidden();
});

test('a message makes way for a sheet that rises under it', async ({ page }) => {
  await takeClock(page);
  const first = await open(page, 'KoSelectDialog');
  await page.clock.pauseAt(Date.now() + 60_000); // The message stays.
  await first.getByRole('button').last().click();
  await page.clock.runFor(500);
  await answer(page, '11');
  const sheet = await open(page, 'KoBottomComfirmDialog');
  await page.clock.runFor(500);
  await sheet.click({ trial: true });
  const sheetTop = (await sheet.boundingBox())!.y;
  const message = page.getByRole('status').getByText('Answer');
  await expect.poll(async () => (await message.boundingBox())!.y, { intervals: [100] }).toBeLessThan(sheetTop - 40);
});

test('a list is loaded anew when it is pulled down, and asks for the pictures in view only', async ({ page }) => {
  // Browsers ask earlier for pictures on a slow connection, and one without a window takes its own for slow.
  const network = await page.context().newCDPSession(page);
  const unlimited = { offline: false, latency: 1, downloadThroughput: -1, uploadThroughput: -1 };
  await network.send('Network.emulateNetworkConditions', { ...unlimited, connectionType: 'wifi' });
  const pictures = new Set<string>();
  page.on('request', (request) => request.url().includes('icon_product_1.png?') && pictures.add(request.url()));
  const top = page.getByText('Loaded anew: 0');
  await top.scrollIntoViewIfNeeded();
  await page.getByRole('img', { name: 'Leads to a report' }).scrollIntoViewIfNeeded();
  const { y } = (await top.boundingBox())!;
  await drag(page, y, [10, 40, 80]); // Not far enough
  await drag(page, y, [10, 60, 110, 160]);
  await expect(page.getByText('Loaded anew: 1')).toBeVisible();
  expect(pictures.size).toBeGreaterThan(0);
  expect(pictures.size).toBeLessThan(40); // Of 100
});

test('a slider follows taps and drags, and hears nothing of a finger that scrolls the page over it', async ({
  page,
}) => {
  const slider = page.getByRole('slider', { name: 'Age' });
  const told = await slider.evaluateHandle((input) => {
    const texts: (string | null)[] = [];
    new MutationObserver(() => texts.push(input.ariaValueText)).observe(input, { attributeFilter: ['aria-valuetext'] });
    return texts;
  });
  const middle = async () => {
    await slider.tap({ trial: true }); // Scrolls there, and waits until the page rests.
    const { y, height } = (await slider.boundingBox())!;
    return y + height / 2;
  };
  await drag(page, await middle(), [-20, -60, -120]);
  await expect(slider).toHaveValue('36');
  expect(await told.jsonValue()).toEqual([]);

  await page.touchscreen.tap(100, await middle());
  await expect(slider).toHaveAttribute('aria-valuetext', '27');
  await drag(page, await middle(), [20, 60, 100], 'x');
  await expect(slider).toHaveAttribute('aria-valuetext', '50');
  await slider.press('ArrowLeft');
  await expect(slider).toHaveAttribute('aria-valuetext', '49');
});

test('wheels turn by key and by tap', async ({ page }) => {
  const sheet = await open(page, 'KoSelectDialog');
  await sheet.getByRole('listbox').press('ArrowDown');
  await expect(sheet.getByRole('option', { selected: true })).toHaveText('13 min');
  await sheet.getByRole('option', { name: '14 min' }).click();
  await expect(sheet.getByRole('option', { selected: true })).toHaveText('14 min');
  await sheet.getByRole('button', { name: 'Confirm' }).click();
  await answer(page, '13'); // Counted from 0.
});

test('a text that is refused can be put right', async ({ page }) => {
  const dialog = await open(page, 'KoInputDialog');
  const field = dialog.getByRole('textbox');
  await expect(field).toBeFocused();
  await field.press('Enter');
  await expect(page.getByText('Write something')).toBeVisible();
  await field.pressSequentially('Rope');
  await field.press('Enter');
  await answer(page, '"Rope"');
});

test('the bar chart follows taps, drags and keys', async ({ page }) => {
  const chart = page.getByRole('slider', { name: 'times' });
  await chart.scrollIntoViewIfNeeded();
  const { x, y, width } = (await chart.boundingBox())!;
  await page.touchscreen.tap(x + width * 0.25, y + 100);
  await expect(chart).toHaveAttribute('aria-valuetext', 'Tue: 255 times');

  await page.mouse.move(x + width * 0.25, y + 100);
  await page.mouse.down();
  await page.mouse.move(x + width * 0.6, y + 100, { steps: 5 });
  await page.mouse.move(x + width - 2, y + 100, { steps: 5 }); // Beside the bars, where the last one stays picked.
  await page.mouse.up();
  await expect(chart).toHaveAttribute('aria-valuetext', 'Sun: 240 times');
  await chart.press('ArrowLeft');
  await expect(chart).toHaveAttribute('aria-valuetext', 'Sat: 31 times');
});

test('a code stays black on white where the browser darkens all pages', async ({ page }) => {
  const code = page.getByRole('img', { name: 'Leads to a report' }).locator('path');
  const bright = await code.screenshot();
  await page.emulateMedia({ colorScheme: 'dark' });
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Emulation.setAutoDarkModeOverride', { enabled: true });
  expect(await code.screenshot()).toEqual(bright);
});

test('a phone number is taken as people have it, and put right where they tap', async ({ page }) => {
  const field = page.getByPlaceholder('nomal, at most 11 characters');
  for (const pasted of ['138 0013 8000', '+86 138-0013-8000', '0086 13800138000', '13800138000, 13900139000']) {
    await field.fill('');
    await page.keyboard.insertText(pasted);
    await expect(field).toHaveValue('13800138000');
  }
  await field.evaluate((input: HTMLInputElement) => input.setSelectionRange(4, 4));
  await page.keyboard.type('9'); // One too many
  await expect(field).toHaveValue('13800138000');
  await page.keyboard.press('Backspace');
  await page.keyboard.type('9');
  await expect(field).toHaveValue('13890138000');
});
