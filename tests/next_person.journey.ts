import { expect, test, type CDPSession, type Page } from '@playwright/test';
import { showDevices } from './devices/simulated';
import { logIn, signIn, stored } from './sign_in';

/** Gives the browser the sensors of a phone that lies still. */
async function withSensors(page: Page) {
  await page.context().grantPermissions(['accelerometer', 'gyroscope']);
  const phone = await page.context().newCDPSession(page);
  for (const type of ['accelerometer', 'linear-acceleration', 'gyroscope'] as const) {
    const metadata = { available: true, minimumFrequency: 1, maximumFrequency: 60 };
    await phone.send('Emulation.setSensorOverrideEnabled', { enabled: true, type, metadata });
    await pull(phone, type === 'accelerometer' ? 9.8 : 0, type);
  }
  return phone;
}

const pull = (
  phone: CDPSession,
  z: number,
  type: 'accelerometer' | 'linear-acceleration' | 'gyroscope' = 'accelerometer',
) => phone.send('Emulation.setSensorOverrideReadings', { type, reading: { xyz: { x: 0, y: 0, z } } });

async function takeStep(page: Page, phone: CDPSession) {
  for (const z of [13, 7]) {
    await pull(phone, z);
    await page.waitForTimeout(250);
  }
}

test('the next person on the phone finds nothing of the last, who finds it all again until the account is deleted', async ({
  page,
  context,
}) => {
  test.slow(); // Walking takes its time, and somebody logs in four times.
  const draw = String(Math.random()).slice(2, 6).padEnd(4, '5');
  const [first, next] = [`1380${draw}001`, `138${draw}0000`];
  const home = page.locator('[data-layer="/main-page"] main').first();
  const steps = home.locator('b', { has: page.locator('xpath=following-sibling::*[text()="Steps"]') });
  const login = page.getByRole('heading', { name: 'Login', exact: true });
  const press = (name: string | RegExp) => page.getByRole('button', { name }).click();
  const workouts: string[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith('/addPushUps')) workouts.push(request.headers().token!.split('.')[0]!);
  });

  const phone = await withSensors(page);
  await signIn(page, first);
  await expect(steps).toHaveText('0');
  const taken = async () => Number(await steps.textContent());
  while ((await taken()) < 5) await takeStep(page, phone);
  const before = await taken();
  const { panel, open } = await showDevices(page);
  await expect(steps).toHaveText(String(before));
  await expect(home.getByText('Lost 4')).toBeVisible();

  // The login ends in the middle of a workout.
  await open('Hi-UMCA-01');
  await panel.getByRole('button', { name: 'Start / pause' }).click();
  await panel.getByRole('button', { name: 'Count' }).click();
  await expect(page.locator('[data-layer="/base_device_detail"]').getByText(/^1\d/).first()).toBeVisible();
  await context.setOffline(true); // First, or it might cut off the one answer that tells them.
  await page.request.get(`/stand-in?fail=displaced&phone=${first}&path=queryBindDevice&times=1`);
  await context.setOffline(false);
  await expect(login).toBeVisible();
  expect(await stored(page)).not.toContain(first);
  await panel.getByRole('button', { name: 'Devices' }).click(); // It would lie above the pages.
  for (let step = 0; step < 6; step++) await takeStep(page, phone);

  await logIn(page, next);
  await expect(steps).toHaveText('0');
  await expect(home.getByText('0 in total')).toBeVisible();
  await expect(home.getByText('Lost --')).toBeVisible();
  await press('AI Devices');
  await expect(page.getByText('No devices bound yet', { exact: true })).toBeVisible();
  await press('My Space');
  await press('Settings');
  await press('Feedback');
  await press('Feedback records');
  await expect(page.getByText('No data at present')).toBeVisible();
  for (const name of ['/feekback_list', '/feekback']) {
    const layer = page.locator(`[data-layer="${name}"]`);
    await layer.getByRole('button', { name: 'Back', exact: true }).click();
    await expect(layer).toHaveCount(0);
  }
  await press('Log out');
  await press('Confirm');
  await expect(login).toBeVisible();
  expect(workouts).toEqual([]);

  await logIn(page, first);
  await expect(home.getByText('Lost 4')).toBeVisible();
  await expect.poll(() => workouts).toEqual([first]);
  await press('My Space');
  await press('Settings');
  await press('Account info');
  await press(/^Delete account/);
  const question = page.getByRole('alertdialog', { name: 'Account Cancellation' });
  await question.getByRole('checkbox').check();
  await question.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('Your account has been deleted')).toBeVisible();

  await logIn(page, first);
  await expect(home.getByText('0 in total')).toBeVisible();
});
