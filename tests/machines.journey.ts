import { expect, test } from '@playwright/test';
import { simulateDevices } from './devices/simulated';

test('a sister of the six-in-one counts for itself; the rope machine keeps to a speed programme', async ({ page }) => {
  test.slow();
  const { panel, frame, open } = await simulateDevices(page);
  await open('Hi-ZRNQZ-01');
  await frame.getByRole('button', { name: 'Start' }).click();
  await panel.getByRole('button', { name: 'Count' }).click();
  await panel.getByRole('button', { name: 'Count' }).click();
  await expect(frame).toContainText('10 times');
  const filed = page.waitForRequest(/addPushUps/);
  await frame.getByRole('button', { name: 'End' }).click();
  expect((await filed).postDataJSON()).toMatchObject({ deviceType: '收腹机', exerciseNumber: 10 });
  await expect(page.locator('[data-layer="CustomSportDialog"]')).toBeVisible();
  await page.goBack();
  await page.goBack();
  await expect(frame).toBeHidden();

  await open('Hi-GUVOB-01');
  await frame.getByRole('button', { name: 'Mode switching' }).click();
  await page.getByRole('menuitemradio', { name: 'Medium speed' }).click();
  await expect(frame).toContainText(/Level 4.*Medium speed/);
  await expect(frame).toContainText(/[1-9] times/);
  await panel.getByRole('button', { name: 'Gear +' }).click();
  await expect(frame).toContainText(/Level 5.*Free mode/);
});

test('a vibration machine runs a programme', async ({ page }) => {
  test.slow();
  const { panel, frame, open } = await simulateDevices(page);
  await open('Hi-ZRNPAK39-01');
  await frame.getByRole('button', { name: 'Start' }).click();
  await expect(page.getByText('Switch it on first')).toBeVisible();
  await frame.getByText('Power').click();
  await frame.getByRole('button', { name: 'Mode switching' }).click();
  await page.getByRole('listbox').press('ArrowDown');
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(frame).toContainText('P1');
  await frame.getByRole('button', { name: 'Start' }).click();
  await expect(frame).toContainText('00:02:5');
  const run = page.waitForRequest(/addPushUps/);
  await panel.getByRole('button', { name: 'Start / stop' }).click();
  expect((await run).postDataJSON()).toMatchObject({ deviceType: '健身律动机', exerciseNumber: 0 });
});
