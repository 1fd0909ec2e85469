import { expect, test, type Page } from '@playwright/test';
import { signIn } from './sign_in';

test('only one window at a time is the app', async ({ page, context }) => {
  const expectApp = (window: Page) => expect(window.getByRole('navigation')).toBeVisible();
  const expectOther = (window: Page) => expect(window.getByText('The app is open in another window.')).toBeVisible();
  await signIn(page);
  const second = await context.newPage();
  await second.goto('/');
  await expectOther(second);
  await second.getByRole('button', { name: 'Use here' }).click();
  await expectApp(second);
  await expectOther(page);
  await second.close();
  await expectApp(page);
});
