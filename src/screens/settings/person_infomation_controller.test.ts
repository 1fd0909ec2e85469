import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import { noUser } from '../../backend/login_response';
import { FakeHistory } from '../../platform/fake/history';
import { Navigator, type Route } from '../../platform/navigator';
import { showToast } from '../../ui/toast';
import { PersonInfomationController } from './person_infomation_controller';

vi.mock('../../ui/toast', () => ({ showToast: vi.fn() }));

const refusal = { ok: false, why: 'refused', message: '名称已被占用', code: 1 } as const;

function open(goalStepCount: string | null = null) {
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/PERSON_INFOMATION');
  const profile = { updateImage: vi.fn(), updatePersonalInformation: vi.fn(async () => refusal) };
  const user = { userData: signal({ ...noUser, goalStepCount }) };
  const person = new PersonInfomationController(user, profile, navigator);
  return { person, profile, dialog: () => navigator.top.value as unknown };
}

test('an empty name is refused, a space is one, and the backend has the last word', async () => {
  const { person, profile, dialog } = open();
  const asked = person.changeName();
  const { arguments: question, close } = dialog() as Route<'KoInputDialog'>;
  expect(question).toMatchObject({ title: '修改名称', hint: '请输入用户名', maxLength: 10 });
  expect([question.accept!(''), question.accept!(' ')]).toEqual([false, true]);
  close(' ');
  await asked;
  expect(profile.updatePersonalInformation).toHaveBeenCalledExactlyOnceWith({ userName: ' ' });
  expect(vi.mocked(showToast).mock.calls.map(([text]) => text)).toEqual(['字符长度为空,请重新输入', '名称已被占用']);
});

test.each([
  ['12000', '12000 步'],
  [null, '8000 步'],
  ['8500', '8000 步'],
])('the wheel starts at the target %s and sends plain digits', async (stored, expected) => {
  const { person, profile, dialog } = open(stored);
  const asked = person.changeStepTarget();
  const { arguments: question, close } = dialog() as Route<'KoSelectDialog'>;
  expect([question.items.length, question.items[question.index]]).toEqual([100, expected]);
  close(question.items.indexOf('10000 步'));
  await asked;
  expect(profile.updatePersonalInformation).toHaveBeenCalledWith({ goalStepCount: '10000' });
});
