import { expect, test, vi } from 'vitest';
import { FakeHistory } from '../../platform/fake/history';
import { Navigator, type Route } from '../../platform/navigator';
import { LoginQuestion } from './login_question';

test('a guest is asked to log in, and only a member gets on', async () => {
  const navigator = new Navigator(new FakeHistory(), { KoComfirmDialog: { kind: 'dialog' } });
  void navigator.push('/main-page');
  const user = { isGuestOrUnavailable: true, logout: vi.fn(async () => {}) };
  const action = vi.fn();
  const question = new LoginQuestion(user, navigator);
  const { requireLoginThen } = question;
  const open = () => {};

  for (const answer of [undefined, false, true]) {
    expect(user.logout).not.toHaveBeenCalled();
    const asked = requireLoginThen(action, open);
    expect(question.takeDestination()).toBeUndefined();
    (navigator.top.value as Route<'KoComfirmDialog'>).close(answer);
    await asked;
  }
  expect([user.logout.mock.calls.length, action.mock.calls.length]).toEqual([1, 0]);

  user.isGuestOrUnavailable = false;
  expect([question.takeDestination(), question.takeDestination()]).toEqual([{ open }, undefined]);
  await requireLoginThen(action);
  expect(action).toHaveBeenCalledOnce();
});
