import { expect, test } from '@playwright/test';
import { asMember } from './sign_in';

test('the figures of a device, tapped faster than they come, and its leaderboard', async ({ page, request }) => {
  test.slow();
  await asMember(page, '13800138000');
  await page.goto('/test');
  const screens = page.getByRole('navigation', { name: 'Screens' });
  await screens.getByRole('button', { name: '/Statictics', exact: true }).click();
  const layer = page.locator('[data-layer="/Statictics"]');
  await expect(layer.getByRole('slider')).toContainText('Sun');

  await request.get('/stand-in?fail=slow&path=queryPushUps&phone=13800138000&times=1');
  await layer.getByRole('tab', { name: 'month' }).click();
  await expect(layer.getByRole('main')).toHaveAttribute('aria-busy', 'true');
  await layer.getByRole('tab', { name: 'total' }).click();
  await expect(layer.getByRole('tab', { selected: true })).toHaveText('total');
  await expect(layer.getByRole('slider')).toContainText('2024');
  await expect(layer.getByRole('button', { name: 'Next period' })).toBeHidden();

  await layer.getByRole('button', { name: 'Leaderboard' }).click();
  const board = page.locator('[data-layer="/rank"]');
  await board.getByRole('tab', { name: 'This month' }).click();
  await expect(board.getByRole('listitem')).toHaveCount(11);
});

test('two weighings on the scale, each with a report of its own', async ({ page }) => {
  test.slow();
  await asMember(page);
  await page.goto('/test?devices=simulated');
  const screens = page.getByRole('navigation', { name: 'Screens' });
  await screens.getByRole('button', { name: '/weight_detail' }).click();
  const layer = page.locator('[data-layer="/weight_detail"]');
  await expect(layer).toContainText('Stand on the scale barefoot');

  const panel = page.getByRole('complementary', { name: 'Simulated devices' });
  await panel.getByRole('button', { name: 'Devices' }).click();
  await panel.getByRole('combobox', { name: 'Device' }).selectOption('tizhi-01');
  await panel.getByRole('button', { name: 'Step on' }).click();
  await expect(layer.getByRole('row', { name: /^Weight/ })).toContainText('62.5kg');

  await layer.getByRole('button', { name: 'Weigh again' }).click();
  await panel.getByRole('textbox', { name: 'Number' }).fill('58');
  await panel.getByRole('button', { name: 'Step on' }).click();
  await expect(layer.getByRole('row', { name: /^Weight/ })).toContainText('58.0kg');
});
