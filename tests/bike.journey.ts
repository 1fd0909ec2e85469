import { expect, test } from '@playwright/test';
import { simulateDevices } from './devices/simulated';

test('a ride is filed when the bike is left; a vibration machine runs a programme', async ({ page }) => {
  test.slow();
  const { panel, frame, open } = await simulateDevices(page);
  const filed = () => page.waitForRequest(/addPushUps/);

  await open('Hi-ZRNBEL-01');
  await expect(frame).toContainText('Online');
  await panel.getByLabel('Number').fill('1234');
  await panel.getByRole('button', { name: 'Ride / rest' }).click();
  await panel.getByRole('button', { name: 'Count' }).click();
  await expect(frame).toContainText(/1\.2\d km/);
  const ride = filed();
  await frame.getByRole('button', { name: 'Disconnect' }).click();
  expect((await ride).postDataJSON()).toMatchObject({ deviceType: '智能健身车' });
  await expect(frame.getByRole('heading', { name: 'Disconnected' })).toBeVisible();
  await expect(page.getByRole('alertdialog')).toHaveCount(0); // As one wished.
  await page.goBack();
  await expect(frame).toBeHidden();

  await open('Hi-ZRNPAK39-01');
  await frame.getByRole('button', { name: 'Start' }).click();
  await expect(page.getByText('Switch it on first')).toBeVisible();
  await frame.getByText('Power').click();
  await frame.getByRole('button', { name: 'Mode switching' }).click();
  await page.getByRole('listbox').press('ArrowDown');
  await page.getByRole('button', { name: 'Comfirm' }).click();
  await expect(frame).toContainText('P1');
  await frame.getByRole('button', { name: 'Start' }).click();
  await expect(frame).toContainText('00:02:5');
  const run = filed();
  await panel.getByRole('button', { name: 'Start / stop' }).click();
  expect((await run).postDataJSON()).toMatchObject({ deviceType: '健身律动机', exerciseNumber: 0 });
});
