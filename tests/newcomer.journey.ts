import { expect, type Locator, type Page, test } from '@playwright/test';
import { findChromium } from '../scripts/chromium.mjs';
import { cameraShowing } from './detection/fake_camera';
import { signInFirst } from './sign_in';
import { prepareGym, press, scoreIn, startAtOnce } from './training/open_training';

test.use({ launchOptions: { executablePath: findChromium(), args: cameraShowing('arm_raises') } });

/** Numbers that end in 0000 are new; each try needs another. */
const someNewcomer = () => `138${String(Math.random()).slice(2, 6).padEnd(4, '5')}0000`;
const layer = (page: Page, name: string) => page.locator(`[data-layer="${name}"]`);

/** Lines are spoken without some of their marks. */
const lettersOf = (text: string) => text.replace(/[^\p{L}]/gu, '');

test('a newcomer’s first two days', async ({ page }) => {
  test.setTimeout(240_000);
  const uploads: { reportUuid: string; aiSummary: string | null }[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith('/trainingReport/upload')) uploads.push(request.postDataJSON());
  });
  const phone = someNewcomer();
  await page.addInitScript(prepareGym);
  await signInFirst(page, phone);
  await test.step('says who they are, and reads what the coach makes of it', () => fillInProfile(page, phone));

  const course = layer(page, '/redeem_course');
  const training = layer(page, '/pose_comparison');
  await test.step('finds a lesson', async () => {
    await page.getByRole('navigation').getByRole('button', { name: 'AI Class' }).click();
    await page.getByRole('searchbox').fill('久坐肩颈唤醒');
    await page.getByRole('button', { name: '久坐肩颈唤醒', exact: true }).click();
    await course.getByRole('button', { name: 'Start', exact: true }).last().dblclick();
    await expect(training.getByText('肩颈松解')).toBeVisible();
  });
  await test.step('trains before the camera', () => trainAlone(page, training));

  const report = layer(page, '/training_settlement');
  await test.step('hears the report, and shares it', async () => {
    await expect(report.getByRole('heading', { name: 'Training done' })).toBeVisible();
    expect(await page.evaluate(() => gym.cameras.map(({ readyState }) => readyState))).toEqual(['ended']);
    const poster = page.waitForEvent('download');
    await press(report, 'Share poster');
    expect((await poster).suggestedFilename()).toMatch(/^tarvex_report_\d+\.png$/);
    await press(report, 'Back');
    const card = training.locator('section', { has: page.getByRole('heading', { name: 'Training Report' }) });
    const lastLine = await page.evaluate(() => gym.heard.at(-1)!);
    expect(lettersOf(await card.innerText())).toContain(lettersOf(lastLine));
    await expect.poll(() => uploads.map(({ aiSummary }) => aiSummary !== null)).toEqual([false, true]);
    expect(uploads[0]!.reportUuid).toBe(uploads[1]!.reportUuid);
  });

  await test.step('trains with a friend', async () => {
    await press(training, 'Solo follow-along');
    await training.getByRole('menuitemradio', { name: '2-player PK' }).click();
    await startAtOnce(training);
    await page.evaluate(() => (gym.person = 'hasFriend'));
    await expect(training.getByRole('button', { name: 'Pause' })).toBeVisible();
    await page.evaluate(() => gym.jumpTo());
    await expect(training.getByText('Round leader').first()).toBeVisible();
    await press(training, 'End session');
    await expect(report.getByRole('heading', { name: 'Match over' })).toBeVisible();
    await expect(report.getByRole('heading', { name: /^P\d wins/ })).toBeVisible();
    await press(report, 'Back');
    await press(training, 'Exit');
    await expect(course.getByText('Last time: 肩颈松解')).toBeVisible();
    await expect.poll(() => new Set(uploads.map(({ reportUuid }) => reportUuid)).size).toBe(2);
  });

  await test.step('finds it all the next day', async () => {
    await page.clock.setSystemTime(Date.now() + 86_400_000);
    await page.reload();
    const home = layer(page, '/main-page');
    await expect(home.getByText('70', { exact: true })).toBeVisible(); // Their weight
    await expect(layer(page, '/person_infomation_change')).toHaveCount(0);
    await expect(home.getByText('2 in total', { exact: true })).toBeVisible();
    await home.getByRole('button', { name: 'My reports' }).click();
    const log = layer(page, '/redeem_training_report');
    await expect(log.getByRole('listitem')).toHaveCount(2);
    const facts = await log.getByRole('listitem').first().locator('p:last-child span').allTextContents();
    expect(facts).toEqual([expect.stringMatching(/^\d\d-\d\d \d\d:\d\d$/), expect.stringMatching(/\d/)]);
    await press(log, 'On this phone');
    const history = layer(page, '/training_history').getByRole('listitem');
    await expect(history).toHaveCount(2);
    await expect(history.first()).toContainText(facts.join(' · '));
  });
});

async function fillInProfile(page: Page, phone: string) {
  const form = layer(page, '/person_infomation_change');
  await form.getByRole('button', { name: 'Female' }).click();
  await form.getByRole('slider', { name: 'Age' }).press('ArrowRight');
  for (let kg = 74; kg > 70; kg--) await form.getByRole('button', { name: 'Weight −1' }).click();
  await form.getByRole('button', { name: /^Yoga/ }).click();
  await form.getByRole('button', { name: 'Evening' }).click();
  await form.getByRole('button', { name: '45 min' }).click();

  const save = form.getByRole('button', { name: 'Agree and continue' });
  await page.request.get(`/stand-in?times=1&fail=refused&path=updatePersonalInformation&phone=${phone}`);
  await save.click();
  await expect(page.getByText('演示：请求被拒绝')).toBeVisible();
  await save.click();

  const report = layer(page, '/sport_report');
  await expect(report.getByText('22.9')).toBeVisible();
  await expect(report.getByText('Female · 29 years')).toBeVisible();
  await expect(report.getByRole('definition')).toHaveText(['67 kg', '-- ', '45 min']);
  await expect(report.getByText(/[1-9]\d* courses/)).toBeVisible();
  await press(report, 'Go to the home page');
  await expect(page.getByRole('navigation')).toBeVisible();
}

async function trainAlone(page: Page, training: Locator) {
  await page.evaluate(() => (gym.person = 'away'));
  await training.getByRole('switch', { name: 'Coaching Tips' }).click();
  await press(training, 'Start');
  await expect(training.getByText('Recognised 0/17')).toBeVisible();
  await page.evaluate(() => (gym.person = 'moves'));
  await press(training, /^Skip intro/);
  await expect(training.getByText('Ready', { exact: true })).toBeVisible();
  await expect(training.getByRole('button', { name: 'Pause' })).toBeVisible();

  await page.evaluate(() => gym.jumpTo());
  await expect.poll(() => scoreIn(training)).toBeGreaterThan(80);
  await page.evaluate(() => (gym.person = 'stands'));
  await expect.poll(() => scoreIn(training)).toBeLessThan(30);
  await page.evaluate(() => gym.jumpTo(69.8));
  await press(training, 'Skip rest');
  await expect(training.getByText(/^01:2\d$/)).toBeVisible();
  await page.evaluate(() => gym.jumpTo(119));
}
