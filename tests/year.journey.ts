import { expect, test } from '@playwright/test';
import { signIn } from './sign_in';

test('a year of trainings is counted whole and listed to its end; what is deleted leaves both, also on another phone', async ({
  page,
  browser,
}) => {
  test.slow(); // Two phones, one after the other
  const phone = `137${String(Math.random()).slice(2, 6)}0365`;
  await signIn(page, phone);
  const main = page.locator('[data-layer="/main-page"]');
  await expect(main.getByText('395 in total')).toBeVisible();
  await page.getByRole('button', { name: 'My Space' }).click();
  await expect(main.getByText('338 days')).toBeVisible();
  await page.getByRole('button', { name: 'AI Coach' }).click();

  const other = await (await browser.newContext()).newPage();
  await signIn(other, phone);
  await expect(other.getByText('395 in total')).toBeVisible();

  await main.getByRole('button', { name: 'My reports' }).click();
  const list = page.locator('[data-layer="/redeem_training_report"]');
  const cards = list.getByRole('listitem');
  await expect(cards.first()).toBeVisible();
  await expect(async () => {
    await cards.last().scrollIntoViewIfNeeded();
    await expect(cards).toHaveCount(395, { timeout: 100 });
  }).toPass();
  await cards.last().getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
  await expect(cards).toHaveCount(394);
  await page.goBack();
  await expect(main.getByText('394 in total')).toBeVisible();

  await other.reload();
  await expect(other.getByText('394 in total')).toBeVisible();
});
