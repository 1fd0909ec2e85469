import { expect as impatient, test, type Page } from '@playwright/test';
import { signInFirst } from './sign_in';

/** Everything takes its time on a busy machine. */
const expect = impatient.configure({ timeout: 20_000 });

const layer = (page: Page, name: string) => page.locator(`[data-layer="${name}"]`);
const fail = (page: Page, how: string) => page.request.get(`/stand-in?times=1&${how}`);

test('a newcomer says who they are, reads the report and never meets the form again', async ({ page }) => {
  test.slow(); // The app starts twice.
  const phone = '13811110000';
  await signInFirst(page, phone);
  const form = layer(page, '/person_infomation_change');
  await form.getByRole('button', { name: 'Female' }).click();
  await form.getByRole('slider', { name: 'Age' }).press('ArrowRight');
  for (let kg = 74; kg > 70; kg--) await form.getByRole('button', { name: 'Weight −1' }).click();
  await form.getByRole('button', { name: /^Yoga/ }).click();
  await form.getByRole('button', { name: 'Evening' }).click();
  await form.getByRole('button', { name: '45 min' }).click();

  const save = form.getByRole('button', { name: 'Agree and continue' });
  await fail(page, `fail=refused&path=updatePersonalInformation&phone=${phone}`);
  await save.click();
  await expect(page.getByText('演示：请求被拒绝')).toBeVisible();
  await save.click();

  const report = layer(page, '/sport_report');
  await expect(report.getByText('22.9')).toBeVisible();
  await expect(report.getByText('Female · 29 years')).toBeVisible();
  await expect(report.getByRole('definition')).toHaveText(['67 kg', '-- ', '45 min']);
  await expect(report.getByText(/[1-9]\d* courses/)).toBeVisible();
  await page.evaluate(() => history.back());
  await expect(page.getByRole('navigation')).toBeVisible();
  await expect(form).toHaveCount(0);
  await page.reload();
  await expect(page.getByRole('navigation')).toBeVisible();
  await expect(layer(page, '/main-page').getByText('70', { exact: true })).toBeVisible();
});

test('picture, name and step target are changed, and kept over a restart', async ({ page }) => {
  test.slow();
  await signInFirst(page, '13811120000');
  await page.getByRole('button', { name: 'Agree and continue' }).click();
  await page.getByRole('button', { name: 'Go to the home page' }).click();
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
  await page.getByRole('button', { name: 'Comfirm' }).click();
  await expect(own.getByRole('button', { name: /^Target Steps/ })).toContainText('9000 steps');

  await own.getByRole('button', { name: 'Save' }).click();
  await expect(own).toHaveCount(0);
  await page.reload();
  await page.getByRole('button', { name: 'My Space' }).click();
  await page.getByRole('button', { name: 'Lan', exact: true }).click();
  await expect(own.getByRole('button', { name: /^Target Steps/ })).toContainText('9000 steps');
  await expect(own.getByRole('button', { name: 'Change profile picture' }).locator('img[src^="http"]')).toBeVisible();
});
