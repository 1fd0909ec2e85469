import { expect, test, type Page } from '@playwright/test';
import { signInFirst } from './sign_in';

const layer = (page: Page, name: string) => page.locator(`[data-layer="${name}"]`);

test('picture, name and step target are changed, and kept over a restart', async ({ page }) => {
  test.slow();
  await signInFirst(page, '13811120000');
  await page.getByRole('button', { name: 'Agree and continue' }).click();
  await expect(page.getByRole('button', { name: 'Go to the home page' })).toBeVisible();
  await page.evaluate(() => history.back());
  await page.getByRole('button', { name: 'My Space' }).click();
  await page.getByRole('button', { name: '运动达人0000' }).click();

  const own = layer(page, '/PERSON_INFOMATION');
  const choose = async (file: string) => {
    const chooser = page.waitForEvent('filechooser');
    await own.getByRole('button', { name: 'Change profile picture' }).click();
    await (await chooser).setFiles(file);
  };
  await choose('package.json');
  await expect(page.getByText('This picture can’t be read')).toBeVisible();
  await choose('public/assets/img/icon.png');
  await expect(own.getByRole('button', { name: 'Change profile picture' }).locator('img[src^="http"]')).toBeVisible();

  await own.getByRole('button', { name: /^name/ }).click();
  await page.getByPlaceholder('input user name').fill('Lan');
  await page.getByPlaceholder('input user name').press('Enter');
  await own.getByRole('button', { name: /^Target Steps/ }).click();
  await page.getByRole('option', { name: '9000 steps', exact: true }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(own.getByRole('button', { name: /^Target Steps/ })).toContainText('9000 steps');

  await own.getByRole('button', { name: 'Save' }).click();
  await expect(own).toHaveCount(0);
  await page.reload();
  await page.getByRole('button', { name: 'My Space' }).click();
  await page.getByRole('button', { name: 'Lan', exact: true }).click();
  await expect(own.getByRole('button', { name: /^Target Steps/ })).toContainText('9000 steps');
  await expect(own.getByRole('button', { name: 'Change profile picture' }).locator('img[src^="http"]')).toBeVisible();
});
