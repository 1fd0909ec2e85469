import { beforeEach, expect, test, vi } from 'vitest';
import { noUser, type LoginResponse } from '../../backend/login_response';
import { sessionEnded, type Reply } from '../../backend/reply';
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
const down = { ok: false, why: 'server', message: '', code: 500 } as const;
const offline = { ok: false, why: 'offline', message: '', code: -1 } as const;
const lan: LoginResponse = { ...noUser, userId: 7, token: 'token' };

const net = {
  queryPersonalInformation: vi.fn(async (): Promise<Reply<LoginResponse[] | null>> => down),
  queryBodyWeight: vi.fn(
    async (): Promise<Reply<{ adc: number; bodyWeight: string; weighingDate: number }[] | null>> => down,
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
  net.queryPersonalInformation.mockResolvedValue(down);
  net.queryBodyWeight.mockResolvedValue(down);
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

const shown = ({ sex, age, height, goal, likes, slots, minutes }: SportProfileFormController) => ({
  sex: sex.now.value,
  age: age.now.value,
  height: height.now.value,
  goal: goal.now.value,
  likes: likes.now.value,
  slots: slots.now.value,
  minutes: minutes.now.value,
});
const guesses = { sex: '男', age: 28, height: 175, goal: 74, likes: [], slots: [], minutes: undefined };
const unanswered = {
  sex: '',
  age: '',
  height: '',
  goalBodyWeight: '',
  sportPref: '',
  sportTime: '',
  sportMinutes: '',
};

test.each<[string, Partial<LoginResponse>, object, object | undefined]>([
  ['nothing', {}, {}, undefined],
  ['a child', { age: '12', height: '90' }, { age: 12, height: 90 }, undefined],
  ['someone old and light', { age: '75', goalBodyWeight: '28' }, { age: 75, goal: 28 }, { goalBodyWeight: '28' }],
  ['nothing in numbers', { age: '0', height: 'tall' }, {}, undefined],
  ['minutes that nobody offers', { sportMinutes: '20' }, {}, undefined],
  [
    'keys given twice and unknown ones',
    { sportPref: 'yoga,,cardio,yoga,boxing' },
    { likes: ['yoga', 'cardio', 'boxing'] },
    { sportPref: 'boxing,cardio,yoga' },
  ],
  [
    'everything',
    { sex: '女', age: '29', height: '166', goalBodyWeight: '54', sportTime: 'night,evening', sportMinutes: '30' },
    { sex: '女', age: 29, height: 166, goal: 54, slots: ['night', 'evening'], minutes: 30 },
    { goalBodyWeight: '54', sportTime: 'evening,night', sportMinutes: '30' },
  ],
])('a phone that knows %s', async (_, known, differences, expected) => {
  const form = open(known);
  expect(shown(form)).toEqual({ ...guesses, ...differences });
  await form.save();
  expect(sent()).toEqual(expected && { ...unanswered, ...expected });
  expect(onSaved).toHaveBeenCalledOnce();
});

test.each([
  ['untouched, it is no new weighing', 72.5, 0, [], 72.5],
  ['touched, it is a whole number', 72.5, 1, [74], 74],
  ['a guess is nobody’s weight while the account may have one', undefined, 0, [], -1],
  ['unknown, people begin at the guess', undefined, 1, [75], 75],
])('the weight: %s', async (_, known, steps, expected, kept) => {
  const form = open({}, known);
  form.likes.set(['yoga']);
  if (steps) form.weight.set(form.weight.now.value + steps);
  await form.save();
  expect([sentKg(), user.currentWeight.value]).toEqual([expected, kept]);
});

test('what people leave as it is counts where their account knows nothing better', async () => {
  const unasked = open();
  unasked.sex.set('女');
  await unasked.save();
  expect([sent(), sentKg()]).toEqual([{ ...unanswered, sex: '女' }, []]);

  account({ sex: '未知', age: '65' });
  net.queryBodyWeight.mockResolvedValue({ ok: true, data: [] });
  const form = open({ height: '180' }); // Its last save never reached the account.
  await form.onInit();
  expect(user.userData.value).toMatchObject({ sex: '未知', age: '65', height: '180' });
  await form.save();
  expect([sent(), sentKg()]).toEqual([{ ...unanswered, sex: '男', height: '180' }, [74]]);
});

test('whoever is taller than the form expects can become smaller, and is saved as they are', async () => {
  account({ age: '75' }); // It lost the height.
  const form = open({ height: '225' });
  await form.onInit();
  await form.save();
  expect(sent()).toMatchObject({ age: '', height: '225' });
  const steps = [226, 224, 225].map((cm) => (form.height.set(cm), form.height.now.value));
  expect(steps).toEqual([225, 224, 225]);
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
  expect(sent()).toMatchObject({ sex: '', age: '35', height: '', sportPref: 'hiit' });
  expect(sentKg()).toEqual([]);
});

test('what was on its way when somebody saved changes nothing any more', async () => {
  let answer!: (reply: Reply<LoginResponse[]>) => void;
  net.queryPersonalInformation.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const form = open({ sex: '男', age: '35', height: '180' }, 70);
  const loading = form.onInit();
  await form.save();
  answer({ ok: true, data: [{ ...lan, age: '50' }] });
  await loading;
  expect([form.age.now.value, user.userData.value.age]).toEqual([35, '35']);
});

test('without a connection, what newcomers enter stands on the phone; what they confirm waits for their account', async () => {
  net.queryPersonalInformation.mockResolvedValue(offline);
  const form = open();
  await form.save();
  net.updatePersonalInformation.mockResolvedValueOnce(offline);
  form.sex.set('女');
  form.weight.set(60);
  await form.save();
  expect([user.userData.value.sex, user.currentWeight.value, sentKg(), onSaved.mock.calls]).toEqual(['女', 60, [], []]);

  account({ height: '160' });
  net.queryBodyWeight.mockResolvedValue({ ok: true, data: [] });
  await form.save();
  expect([sent(), sentKg()]).toEqual([{ ...unanswered, sex: '女', age: '28' }, [60]]);
  expect(onSaved).toHaveBeenCalledOnce();
});

test('what a failed save has left on the phone reaches the account with the next one, or that fails, too', async () => {
  net.queryPersonalInformation.mockResolvedValue(offline);
  const form = open({ sex: '女', age: '30', height: '160' }, 60);
  await form.onInit();
  await form.save();
  expect(onSaved).not.toHaveBeenCalled();

  account({});
  net.queryBodyWeight.mockResolvedValue({ ok: true, data: [] });
  await form.save();
  expect([sent(), sentKg()]).toEqual([{ ...unanswered, sex: '女', age: '30', height: '160' }, [60]]);
  expect(onSaved).toHaveBeenCalledOnce();
});

test('a weight that somebody has set stays on the phone, whatever their account says and whatever fails', async () => {
  account({});
  scale('65');
  const form = open();
  form.sex.set('女');
  form.weight.set(60);
  net.updatePersonalInformation.mockResolvedValueOnce(done).mockResolvedValueOnce(down);
  await form.save();
  expect([user.currentWeight.value, sentKg(), onSaved.mock.calls]).toEqual([60, [], []]);
});

test('nobody gets the guesses of the one who signed out while they waited', async () => {
  let answer!: (reply: Reply<LoginResponse[]>) => void;
  net.queryPersonalInformation.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const form = open();
  form.sex.set('女');
  const saving = form.save();
  await vi.waitFor(() => expect(net.queryPersonalInformation).toHaveBeenCalled());
  await user.logout();
  await user.updateUserData({ ...lan, userId: 8 });
  form.onClose();
  answer(sessionEnded());
  await saving;
  expect([net.updatePersonalInformation.mock.calls.length, user.userData.value.sex]).toEqual([1, null]);
});

test('a refused save says so, posts no weight and stays open', async () => {
  net.updatePersonalInformation.mockResolvedValueOnce(refusal);
  const form = open();
  form.age.set(40);
  form.weight.set(70);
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
  account({ sex: '男', height: '180' });
  scale('72');
  const form = open();
  await form.onInit();
  form.age.set(30);
  form.weight.set(74);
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
  const form = open({}, 72.5);
  form.age.set(30);
  form.weight.set(72);
  await form.save();
  expect([user.currentWeight.value, sentKg()]).toEqual([-1, []]);
});
