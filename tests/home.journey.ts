import { expect as impatient, test, type CDPSession, type Page } from '@playwright/test';
import { leaveProfileForm, logIn, signIn } from './sign_in';

/** Everything takes its time on a busy machine. */
const expect = impatient.configure({ timeout: 20_000 });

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

const home = (page: Page) => page.locator('[data-layer="/main-page"] main').first();
const steps = (page: Page) =>
  home(page).locator('b', { has: page.locator('xpath=following-sibling::*[text()="Steps"]') });

test('steps survive a restart, and the next person on the phone finds nothing of the last one', async ({ page }) => {
  test.slow(); // Walking takes its time.
  const phone = await withSensors(page);
  await signIn(page, '13800160001');
  await expect(steps(page)).toHaveText('0');
  const taken = async () => Number(await steps(page).textContent());
  while ((await taken()) < 10) await takeStep(page, phone);
  const before = await taken();
  await page.reload();
  await expect(steps(page)).toHaveText(String(before));
  await expect(home(page).getByText('Lost 4')).toBeVisible();

  // Signed out while everything loads. No other tab, which may still be loading, asks for that path.
  await page.request.get('/stand-in?fail=displaced&phone=13800160001&path=appHome/index&times=1');
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Login', exact: true })).toBeVisible();
  for (let step = 0; step < 8; step++) await takeStep(page, phone);

  await logIn(page, '13800160000');
  await leaveProfileForm(page);
  await expect(steps(page)).toHaveText('0');
  await expect(home(page).getByText('0 in total')).toBeVisible();
  await expect(home(page).getByText('Lost --')).toBeVisible();
});
