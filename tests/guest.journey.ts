import { expect, test, type Page } from '@playwright/test';
import { agree, logIn, someMember, stored } from './sign_in';

const ofGuest = /LOGIN_RESPONSE|12345678901/;

test('a guest looks around, logs in for a course and is there, with nothing left of the guest', async ({ page }) => {
  test.slow();
  const layer = (name: string) => page.locator(`[data-layer="${name}"]`);
  const press = (name: string | RegExp) => page.getByRole('button', { name }).click();
  const tab = (name: string) => layer('/main-page').getByRole('navigation').getByRole('button', { name });
  const question = page.getByRole('alertdialog', { name: 'Login required' });

  await agree(page);
  await press('Guest login');
  await expect(tab('AI Class')).toHaveAttribute('aria-current', 'page');
  expect(await stored(page)).toMatch(ofGuest);
  await page.evaluate(async () => (await caches.open('pictures')).put('/media/face.jpg', new Response('of the guest')));

  await press(/Leaderboard/);
  await expect(layer('/training_leaderboard').getByText('kcal').first()).toBeVisible();
  await goBack(page);
  await tab('Fitness Games').click();
  await layer('/main-page').getByRole('button', { name: 'Space Boxing' }).click();
  await expect(layer('/js_game')).toBeVisible();
  await goBack(page);
  await tab('AI Class').click();
  await layer('/main-page').getByRole('button', { name: '体态管理' }).last().click();
  const start = layer('/redeem_bundle').getByRole('button', { name: 'Start', exact: true }).first();
  await start.click();
  await question.getByRole('button', { name: 'Cancel' }).click();
  await start.click();
  await question.getByRole('button', { name: 'Confirm' }).click();

  await expect(page.getByRole('heading', { name: 'Login', exact: true })).toBeVisible();
  expect(await stored(page)).not.toMatch(ofGuest);
  await expect.poll(() => page.evaluate(() => caches.match('/media/face.jpg'))).toBeUndefined();
  await page.context().setOffline(true);
  await logIn(page, someMember());
  await expect(page.getByText('Network problem')).toBeVisible();
  await page.context().setOffline(false);
  await page.getByRole('button', { name: 'Login', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Agree and continue' })).toBeVisible();
  await goBack(page);

  await expect(layer('/redeem_course').getByText('久坐肩颈唤醒').first()).toBeVisible();
  await layer('/redeem_course').getByRole('button', { name: 'Back' }).click();
  await expect(tab('AI Class')).toHaveAttribute('aria-current', 'page');
  await tab('My Space').click();
  await expect(page.getByText('Days trained')).toBeVisible();
});

const goBack = (page: Page) => page.evaluate(() => history.back());
