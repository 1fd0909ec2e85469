import { expect, test, type Page } from '@playwright/test';
import { signIn } from './sign_in';

const layer = (page: Page, name: string) => page.locator(`[data-layer="${name}"]`);

async function openSetting(page: Page, name: string) {
  await page.getByRole('button', { name: 'My Space' }).click();
  await page.getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('button', { name, exact: true }).click();
}

test('feedback that was refused is sent again, and can be read later', async ({ page }) => {
  const phone = '13822220000';
  await signIn(page, phone);
  await openSetting(page, 'Feedback');
  const form = layer(page, '/feekback');
  const message = form.getByPlaceholder('feedback content');
  await form.getByRole('button', { name: 'Fault' }).click();
  await message.fill('The rope <b>stops</b> counting.');
  await form.getByPlaceholder('name').fill('Lan');
  await form.getByPlaceholder('mobile number').fill(phone);
  await page.request.get(`/stand-in?fail=refused&times=1&path=addFeedback&phone=${phone}`);
  await form.getByRole('button', { name: 'Submit' }).click();
  await expect(page.getByText('演示：请求被拒绝')).toBeVisible();
  await expect(message).toHaveValue(/rope/);
  await form.getByRole('button', { name: 'Submit' }).click();
  await expect(message).toHaveValue('');

  await page.request.get(`/stand-in?fail=refused&times=1&path=queryFeedback&phone=${phone}`);
  await form.getByRole('button', { name: 'Feedback records' }).click();
  await page.getByRole('button', { name: 'tap to retry' }).click();
  await page.getByRole('button', { name: /^The rope/ }).click();
  const record = layer(page, '/feekback_detail');
  await expect(record.getByText('The rope <b>stops</b> counting.')).toBeVisible();
  await expect(record.getByText('Fault')).toBeVisible();
});
