import { expect, test } from '@playwright/test';
import { signIn } from './sign_in';

test('a sister of the six-in-one counts for itself; the rope machine keeps to a speed programme', async ({ page }) => {
  test.slow();
  await signIn(page);
  await page.goto('/?devices=simulated');
  const panel = page.getByRole('complementary', { name: 'Simulated devices' });
  const frame = page.locator('[data-layer="/base_device_detail"]');
  const open = async (kind: string, name: string) => {
    await panel.getByLabel('Device', { exact: true }).selectOption(kind);
    await panel.getByRole('button', { name: 'Open its page' }).click();
    await page.getByRole('button', { name }).click();
    await expect(frame.getByText('Connected', { exact: true })).toBeVisible();
  };
  await panel.getByRole('button', { name: 'Devices' }).click();

  await open('qz', 'Hi-ZRNQZ-01');
  await frame.getByRole('button', { name: 'Start' }).click();
  await panel.getByRole('button', { name: 'Count' }).click();
  await panel.getByRole('button', { name: 'Count' }).click();
  await expect(frame).toContainText('10 reps');
  const filed = page.waitForRequest(/addPushUps/);
  await frame.getByRole('button', { name: 'End' }).click();
  expect((await filed).postDataJSON()).toMatchObject({ deviceType: '收腹机', exerciseNumber: 10 });
  await expect(page.locator('[data-layer="CustomSportDialog"]')).toBeVisible();
  await page.goBack();
  await page.goBack();
  await expect(frame).toBeHidden();

  await open('vob', 'Hi-GUVOB-01');
  await frame.getByRole('button', { name: 'Mode switching' }).click();
  await page.getByRole('menuitemradio', { name: 'Medium speed' }).click();
  await expect(frame).toContainText(/Gear 4.*Medium speed/);
  await expect(frame).toContainText(/[1-9] reps/);
  await panel.getByRole('button', { name: 'Gear +' }).click();
  await expect(frame).toContainText(/Gear 5.*Free mode/);
});
