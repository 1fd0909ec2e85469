import { expect, test, type Locator, type Page } from '@playwright/test';
import { showDevices } from './devices/simulated';
import { letRunUntil } from './let_run_until';
import { asMember, someMember } from './sign_in';

/** Nobody whose number ends so has done anything before. */
const newMember = () => `${someMember().slice(0, 7)}0000`;

const press = (within: Page | Locator, name: string) => within.getByRole('button', { name, exact: true }).click();

test('the owner of devices finds all that they did, to the last jump', async ({ page }) => {
  test.slow();
  const layer = (name: string) => page.locator(`[data-layer="${name}"]`);
  const [tab, frame, statistics] = [layer('/main-page'), layer('/base_device_detail'), layer('/Statictics')];
  const filed: { deviceType: string; exerciseNumber: number; burnCalories: number }[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith('/addPushUps')) filed.push(request.postDataJSON());
  });
  const sumOf = (deviceType: string, key: 'exerciseNumber' | 'burnCalories') =>
    filed.filter((workout) => workout.deviceType === deviceType).reduce((sum, workout) => sum + workout[key], 0);

  await page.clock.install();
  await asMember(page, newMember());
  const { panel } = await showDevices(page);
  const reach = async (device: string) => {
    if (!(await panel.getByLabel('Device', { exact: true }).isVisible())) await press(panel, 'Devices');
    await panel.getByLabel('Device', { exact: true }).selectOption(device);
  };
  /** Does something with a simulated device. Its panel would cover the page. */
  const steer = async (device: string, ...buttons: string[]) => {
    await reach(device);
    for (const name of buttons) await press(panel, name);
    await press(panel, 'Devices');
  };
  const become = async (device: string, condition: string) => {
    await reach(device);
    await panel.getByLabel('Condition').selectOption(condition);
    await press(panel, 'Devices');
  };
  const bind = async (device: string) => {
    await press(page, device);
    await page.getByRole('button', { name: /^Bind / }).click();
    await press(frame, 'Disconnected'); // Chosen once, it isn't asked for again.
    await expect(frame.getByText('Connected', { exact: true })).toBeVisible();
  };
  const goBack = async (...layers: Locator[]) => {
    for (const covering of layers) {
      await page.goBack();
      await expect(covering).toHaveCount(0);
    }
  };

  await press(panel, 'Devices');
  await letRunUntil(page.getByRole('navigation'));
  await press(page, 'AI Devices');

  await test.step('jumps, loses the link in the middle, and goes on', async () => {
    await press(tab, 'Add Device');
    await bind('Hi-UMCA-01');
    await frame.getByRole('button', { name: 'Mode switching' }).click();
    await page.getByRole('menuitemradio', { name: 'Rep countdown' }).click();
    await press(page, 'Confirm');
    await expect(frame).toContainText('200 times');
    await press(frame, 'Start');
    await expect(frame.getByRole('button', { name: 'Pause' })).toBeVisible();
    await steer('Hi-UMCA-01', 'Count', 'Lose the link');
    await steer('Hi-UMCA-01', 'Count');
    await expect(frame).toContainText(/17\d times/);
    await become('Hi-UMCA-01', 'Far away');
    await letRunUntil(page.getByRole('alertdialog', { name: 'Connection failed' }));
    await become('Hi-UMCA-01', 'In order');
    await press(page, 'Reconnect');
    await expect(page.getByRole('alertdialog')).toBeHidden();
    await steer('Hi-UMCA-01', 'Count');
    await expect(frame).toContainText(/16\d times/);

    await press(frame, 'End');
    await press(page.getByRole('alertdialog'), 'Confirm');
    const sheet = layer('LLSportDialog');
    await expect(sheet).toContainText('Total hops');
    const [, jumps] = /Total hops(\d+)/.exec((await sheet.textContent())!)!;
    await expect.poll(() => sumOf('焰跃跳绳', 'exerciseNumber')).toBe(Number(jumps));
    await press(sheet, 'Close');
  });

  await test.step('jumps again, until the app is killed', async () => {
    await press(frame, 'Start');
    await steer('Hi-UMCA-01', 'Count');
    await expect(frame).toContainText(/18\d times/);
    await goBack(frame);
    await expect(tab).toContainText('1 connected · 1 bound');
    const rest = page.waitForRequest(/addPushUps/);
    await page.reload();
    await letRunUntil(page.getByRole('navigation'));
    await rest;
  });

  await test.step('finds every jump in the statistics and on the leaderboard', async () => {
    await press(page, 'AI Devices');
    await expect(tab).toContainText('0 connected · 1 bound');
    await tab.getByRole('button', { name: 'UMCA jump rope' }).last().click();
    await frame.getByText('Data statistics').click();
    const jumps = sumOf('焰跃跳绳', 'exerciseNumber');
    await expect(statistics).toContainText(`${jumps} times`);
    await expect(statistics).toContainText(`${sumOf('焰跃跳绳', 'burnCalories').toFixed(2)} kcal`);
    await press(statistics, 'Leaderboard');
    await expect(layer('/rank')).toContainText(`No. 11${jumps}`);
    await expect(layer('/rank').getByRole('listitem').last()).toContainText(String(jumps));
    await goBack(layer('/rank'), statistics, frame);
  });

  await test.step('rides, and leaves the bike', async () => {
    await press(tab, 'Show all 22');
    await become('Hi-ZRNBEL-01', 'Nameless');
    await press(tab, 'Add Smart bike');
    await bind('Unknown or Unsupported Device');
    await expect(frame).toContainText('Online');
    await reach('Hi-ZRNBEL-01');
    await panel.getByLabel('Number').fill('1234');
    await steer('Hi-ZRNBEL-01', 'Ride / rest', 'Count');
    await expect(frame).toContainText(/1\.2\d km/);
    await press(frame, 'Disconnect');
    await expect(frame.getByRole('heading', { name: 'Disconnected' })).toBeVisible();
    await expect(page.getByRole('alertdialog')).toHaveCount(0); // As one wished.
    await frame.getByText('Data statistics').click();
    await expect(statistics).toContainText(`${sumOf('智能健身车', 'exerciseNumber')} m`);
    await goBack(statistics, frame);
  });

  await test.step('weighs, says how old and tall they are, and weighs again', async () => {
    await press(tab, 'Add Device');
    await press(page, 'Cancel');
    await letRunUntil(page.getByRole('button', { name: 'Add manually' }));
    await press(page, 'Add manually');
    await page.getByRole('searchbox').fill('scale');
    await press(page, 'Body scale');
    await expect(layer('/weight_bind')).toContainText('Keep tapping the scale');
    await steer('tizhi-01', 'Step on');
    await letRunUntil(layer('/weight_bind').getByText('62.5'));
    await press(layer('/weight_bind'), 'Confirm binding');

    const scale = layer('/weight_detail');
    await expect(scale).toContainText('Stand on the scale barefoot');
    await steer('tizhi-01', 'Step on');
    const hint = scale.getByRole('button', { name: 'tell us your age and height' });
    await letRunUntil(hint);
    await hint.click();
    await press(page, 'Save');
    for (const kg of ['62.5', '58']) {
      await press(scale, 'Weigh again');
      await panel.getByRole('button', { name: 'Devices' }).click();
      await panel.getByLabel('Number').fill(kg);
      await steer('tizhi-01', 'Step on');
      await letRunUntil(scale.getByRole('row', { name: new RegExp(`^Weight .*${Number(kg).toFixed(1)}kg`) }));
    }
    await goBack(scale);
    await press(page, 'AI Coach');
    await expect(tab.getByText('58Current')).toBeVisible();
  });

  await test.step('trains a course on a bike that is rebuilt on the way', async () => {
    await press(page, 'AI Devices');
    await press(tab, 'Add Convertible bike');
    const bike = layer('/nomal_device');
    await bike.getByRole('tab', { name: 'Courses' }).click();
    await press(bike, '十分钟燃脂');
    await press(page, 'Start exercising');

    const session = layer('/course_video');
    for (const form of ['recumbent bike', 'upright bike and take the dumbbells', 'core climber']) {
      await letRunUntil(session.getByRole('heading', { name: form }));
      await press(session, 'Skip');
    }
    await letRunUntil(session.getByText('Round 2'));
    await letRunUntil(session.getByText('Training done'));
    const result = page.getByRole('dialog').filter({ hasText: 'Round 2' });
    await letRunUntil(result);
    const round = ['坐姿侧平举 00:16', '哑铃侧平举 00:16', '登山开合跳 00:12'];
    await expect(result.getByRole('listitem')).toHaveText([...round, ...round]);
    await press(result, 'Close');
    await goBack(layer('/category_course'));
    await bike.getByText('Data statistics').click();
    await expect(statistics).toContainText('00:01:28');
  });
});
