import { expect, test } from '@playwright/test';
import { asMember } from './sign_in';

test('the figures of a device, tapped faster than they come, and its leaderboard', async ({ page, request }) => {
  test.slow();
  await asMember(page, '13800138000');
  await page.goto('/test');
  const screens = page.getByRole('navigation', { name: 'Screens' });
  await screens.getByRole('button', { name: '/Statictics', exact: true }).click();
  const layer = page.locator('[data-layer="/Statictics"]');
  await layer.getByRole('button', { name: 'Previous period' }).click(); // A week that has just begun is empty.
  await expect(layer.getByRole('slider')).toContainText('Sun');
  await expect(layer.getByRole('main')).toHaveAttribute('aria-busy', 'false');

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
  await expect(board.getByRole('listitem').nth(9)).toBeAttached(); // On a month's first day the member isn't among them.
});
