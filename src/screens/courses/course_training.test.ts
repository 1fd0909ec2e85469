import { beforeEach, expect, test, vi } from 'vitest';
import { FakeClock } from '../../platform/fake/clock';
import { FakeHistory } from '../../platform/fake/history';
import { Navigator, type Route } from '../../platform/navigator';
import { showToast } from '../../ui/toast';
import { newRun } from './course_run.fixture';
import { CourseTraining } from './course_training';

vi.mock('../../ui/toast', () => ({ showToast: vi.fn() }));
beforeEach(() => void vi.mocked(showToast).mockClear());

const data = newRun();
const roundDataList = [[{ duration: 61_900, kcal: 4.25, title: 'squat' }], []];

function start(currentDeviceCategory: string) {
  const clock = new FakeClock();
  const navigator = new Navigator(new FakeHistory());
  void navigator.replaceAll('/main-page');
  const workouts = { upload: vi.fn(async () => {}), noteRunning: vi.fn(), fileRunning: vi.fn() };
  const music = { pause: vi.fn() };
  const tracked: string[] = [];
  const track = {
    trackBegin: (name: string) => void tracked.push(`begin ${name}`),
    trackEnd: (name: string) => void tracked.push(`end ${name}`),
  };
  const devices = { currentDeviceCategory };
  const training = new CourseTraining({ navigator, devices, workouts, music, track, clock });
  void training.train(data);
  void training.train(data); // A second tap
  const names = () => navigator.stack.value.map(({ name }) => name);
  const answer = (isFinished: boolean) =>
    (navigator.top.value as Route<'/course_video'>).close({ roundDataList, isFinished });
  return { clock, navigator, training, workouts, music, tracked, names, answer };
}

test('a finished course is told to the backend and shows its result', async () => {
  const { clock, navigator, workouts, music, tracked, names, answer } = start('变形健身车');
  expect(music.pause).toHaveBeenCalledOnce();
  const todayDate = String(clock.now());
  answer(true);
  await clock.advance(1199);
  expect(names()).toEqual(['/main-page']);
  expect(vi.mocked(showToast).mock.calls).toEqual([['训练完成!']]);
  await clock.advance(1);
  expect(navigator.top.value).toMatchObject({ name: '/course_train_result', arguments: { data, roundDataList } });
  expect(workouts.upload.mock.calls).toEqual([
    [{ exerciseTime: 61, exerciseNumber: 0, burnCalories: 4.25, deviceType: '变形健身车', todayDate }],
  ]);
  const pages = ['特定教程页面', '特定教程页面_变形健身车'];
  expect(tracked).toEqual([...pages.map((page) => `begin ${page}`), ...pages.map((page) => `end ${page}`)]);
});

test('who leaves early sees the result without praise; connected devices count for themselves', async () => {
  const { clock, workouts, names, answer } = start('焰跃跳绳');
  answer(false);
  await clock.advance(1200);
  expect(names()).toEqual(['/main-page', '/course_train_result']);
  expect([workouts.upload.mock.calls, vi.mocked(showToast).mock.calls]).toEqual([[], []]);
});

test('what is done by the time the app is ended is noted, once there is anything', () => {
  const { clock, training, workouts } = start('变形健身车');
  training.noteDone([[]]);
  training.noteDone(roundDataList);
  const request = { exerciseTime: 61, exerciseNumber: 0, burnCalories: 4.25, deviceType: '变形健身车' };
  expect(workouts.noteRunning.mock.calls).toEqual([
    ['变形健身车', { count: 0, time: 61.9, kcal: 4.25 }, clock.now(), { ...request, todayDate: String(clock.now()) }],
  ]);
});

test.each([
  ['during the session', '变形健身车', [0, [['变形健身车']]]],
  ['during the session, with a device that uploads for itself', '焰跃跳绳', [0, []]],
  ['just after it', '变形健身车', [1, []]],
])('logged out %s: nothing comes up over the login page, nothing is lost', async (when, deviceType, kept) => {
  const { clock, navigator, workouts, names, answer } = start(deviceType);
  if (when === 'just after it') answer(true);
  void navigator.replaceAll('/login');
  await clock.advance(5000);
  expect([names(), vi.mocked(showToast).mock.calls]).toEqual([['/login'], []]);
  expect([workouts.upload.mock.calls.length, workouts.fileRunning.mock.calls]).toEqual(kept);
});
