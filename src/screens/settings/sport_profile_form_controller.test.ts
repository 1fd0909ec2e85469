import { beforeEach, expect, test, vi } from 'vitest';
import { noUser, type LoginResponse } from '../../backend/login_response';
import type { Reply } from '../../backend/reply';
import { FakeHistory } from '../../platform/fake/history';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import { Navigator } from '../../platform/navigator';
import { StorageService } from '../../platform/storage_service';
import { ProfileStore } from '../../stores/profile_store';
import { UserStore } from '../../stores/user_store';
import { showToast } from '../../ui/toast';
import { SportProfileFormController } from './sport_profile_form_controller';

vi.mock('../../ui/toast', () => ({ showToast: vi.fn() }));

const done = { ok: true, data: null } as const;
const refusal = { ok: false, why: 'refused', message: '资料有误', code: 1 } as const;
const offline = { ok: false, why: 'offline', message: '', code: -1 } as const;
const lan: LoginResponse = { ...noUser, userId: 7, token: 'token' };

const net = {
  queryPersonalInformation: vi.fn(async (): Promise<Reply<LoginResponse[] | null>> => offline),
  queryBodyWeight: vi.fn(
    async (): Promise<Reply<{ adc: number; bodyWeight: string; weighingDate: number }[] | null>> => offline,
  ),
  updatePersonalInformation: vi.fn(async (_request: object): Promise<Reply<unknown>> => done),
  addBodyWeight: vi.fn(async (_request: object): Promise<Reply<unknown>> => done),
  uploadFile: vi.fn(),
};
const account = (record: Partial<LoginResponse>) =>
  net.queryPersonalInformation.mockResolvedValue({ ok: true, data: [{ ...lan, ...record }] });
const scale = (bodyWeight: string) =>
  net.queryBodyWeight.mockResolvedValue({ ok: true, data: [{ adc: 0, bodyWeight, weighingDate: 0 }] });

const onSaved = vi.fn();
let user: UserStore;

beforeEach(async () => {
  vi.clearAllMocks();
  net.queryPersonalInformation.mockResolvedValue(offline);
  net.queryBodyWeight.mockResolvedValue(offline);
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/main-page');
  user = new UserStore(await StorageService.open(new MemoryDisk()), navigator);
});

function open(record: Partial<LoginResponse> = {}, kg?: number) {
  void user.updateUserData({ ...lan, ...record });
  if (kg !== undefined) user.saveCurrentWeight(kg);
  return new SportProfileFormController({ user, profile: new ProfileStore(user, net, {} as never), net }, onSaved);
}

const sent = () => net.updatePersonalInformation.mock.lastCall?.[0];
const sentKg = () => net.addBodyWeight.mock.calls.map(([entry]) => (entry as { bodyWeight: number }).bodyWeight);

const unanswered = {
  sex: '男',
  age: '28',
  height: '175',
  goalBodyWeight: '',
  sportPref: '',
  sportTime: '',
  sportMinutes: '',
};

test.each<[string, Partial<LoginResponse>, object]>([
  ['nothing', {}, unanswered],
  ['too young, too small', { age: '17', height: '90' }, { ...unanswered, age: '18', height: '120' }],
  ['too old, no number', { age: '61', height: 'tall' }, { ...unanswered, age: '60' }],
  ['minutes that nobody offers', { sportMinutes: '20' }, unanswered],
  [
    'keys given twice and unknown ones',
    { sportPref: 'yoga,,cardio,yoga,boxing' },
    { ...unanswered, sportPref: 'boxing,cardio,yoga' },
  ],
  [
    'everything',
    { sex: '女', age: '29', height: '166', goalBodyWeight: '54', sportTime: 'night,evening', sportMinutes: '30' },
    {
      sex: '女',
      age: '29',
      height: '166',
      goalBodyWeight: '54',
      sportPref: '',
      sportTime: 'evening,night',
      sportMinutes: '30',
    },
  ],
])('a phone that knows %s', async (_, known, expected) => {
  await open(known).save();
  expect(sent()).toEqual(expected);
  expect(onSaved).toHaveBeenCalledOnce();
});

test.each([
  ['untouched, it stays exact', 72.5, 0, 72.5],
  ['touched, it is a whole number', 72.5, 1, 74],
  ['unknown, it is what the form shows', undefined, 0, 74],
])('the weight: %s', async (_, known, steps, expected) => {
  const form = open({}, known);
  if (steps) form.weight.set(form.weight.now.value + steps);
  await form.save();
  expect([sentKg(), user.currentWeight.value]).toEqual([[expected], expected]);
});

test('limits hold, and a goal is sent once it was touched', async () => {
  const form = open();
  form.height.set(221);
  form.goal.set(29);
  await form.save();
  expect(sent()).toMatchObject({ height: '220', goalBodyWeight: '30' });
});

test('a profile that arrives late leaves what the person has set', async () => {
  account({ sex: '女', age: '40', height: '160', sportPref: 'yoga' });
  scale('57.4');
  const form = open();
  form.age.set(35);
  form.likes.set(['hiit']);
  await form.onInit();
  // What isn't saved yet stays out of the record.
  expect(user.userData.value).toMatchObject({ sex: '女', age: '40', height: '160', sportPref: 'yoga' });
  expect([form.weight.now.value, user.currentWeight.value]).toEqual([57, 57.4]);

  await form.save();
  expect(sent()).toMatchObject({ sex: '女', age: '35', height: '160', sportPref: 'hiit' });
  expect(sentKg()).toEqual([57.4]);
});

test('the slider stays under the finger when the profile arrives', async () => {
  account({ age: '40' });
  const form = open();
  form.age.now.value = 33;
  await form.onInit();
  expect(form.age.now.value).toBe(33);
});

test('what was on its way when somebody saved changes nothing any more', async () => {
  let answer!: (reply: Reply<LoginResponse[]>) => void;
  net.queryPersonalInformation.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const form = open({ age: '35' });
  const loading = form.onInit();
  await form.save();
  answer({ ok: true, data: [{ ...lan, age: '50' }] });
  await loading;
  expect([form.age.now.value, user.userData.value.age]).toEqual([35, '35']);
});

test('a refused save says so, posts no weight and stays open', async () => {
  net.updatePersonalInformation.mockResolvedValueOnce(refusal);
  const form = open();
  form.age.set(40);
  await form.save();
  expect([vi.mocked(showToast).mock.calls[0]?.[0], sentKg(), onSaved.mock.calls]).toEqual(['资料有误', [], []]);
  expect(user.userData.value.age).toBe('40');

  net.addBodyWeight.mockResolvedValueOnce(refusal);
  await form.save();
  expect(onSaved).not.toHaveBeenCalled();
  await form.save();
  expect(onSaved).toHaveBeenCalledOnce();
});

test('three taps save once, and who leaves meanwhile is taken nowhere', async () => {
  const form = open();
  const saves = [form.save(), form.save(), form.save()];
  form.onClose();
  await Promise.all(saves);
  expect([net.updatePersonalInformation.mock.calls.length, sentKg(), onSaved.mock.calls]).toEqual([1, [74], []]);
});

test('the next person on the phone gets no weight of the one who signed out while saving', async () => {
  net.updatePersonalInformation.mockImplementationOnce(async () => {
    await user.logout();
    return { ok: false, why: 'sessionEnded', message: '', code: 1 };
  });
  await open({}, 72.5).save();
  expect([user.currentWeight.value, sentKg()]).toEqual([-1, []]);
});
