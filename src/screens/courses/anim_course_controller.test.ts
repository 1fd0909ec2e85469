import { expect, test, vi } from 'vitest';
import type { AnimCourse } from '../../backend/course_net';
import { FakeClock } from '../../platform/fake/clock';
import { FakeHistory } from '../../platform/fake/history';
import { FakeVideoPlayers } from '../../platform/fake/video_player';
import { Navigator, type Route } from '../../platform/navigator';
import type { OpenVideoPlayer } from '../../platform/video_player';
import { AnimCourseController } from './anim_course_controller';
import { newMove } from './course_run.fixture';
import { selectBodyList } from './muscle_figure';

const move = newMove('squat', { level: null, loopTimes: 2, repeatTimes: 10 });

function open(data: AnimCourse = move, arrive: () => Promise<void> = async () => {}) {
  const clock = new FakeClock();
  const videos = new FakeVideoPlayers();
  const openVideo: OpenVideoPlayer = async (source, options) => {
    await arrive();
    return videos.open(source, options);
  };
  const navigator = new Navigator(new FakeHistory(), { LooperTimesDialog: { kind: 'sheet' } });
  void navigator.push('/main-page');
  void navigator.push('/anim_course', { data, canExercise: true });
  const route = navigator.top.value as Route<'/anim_course'>;
  const training = { train: vi.fn(async () => {}) };
  const page = new AnimCourseController({ route, openVideo, navigator, training, clock });
  void page.onInit();
  return { clock, videos, navigator, training, page };
}

test('a move is trained in the groups that somebody chose, and itself stays as it is', async () => {
  const { clock, videos, navigator, training, page } = open();
  void page.startExercise();
  expect(navigator.top.value?.arguments).toEqual({ actionCount: 20, duration: 8 }); // By the length it is said to have
  navigator.back();
  await clock.advance(0);
  videos.opened[0]!.change({ durationMs: 15_900 });
  void page.startExercise();
  void page.startExercise(); // A second tap
  const choice = navigator.top.value as Route<'LooperTimesDialog'>;
  expect(choice.arguments).toEqual({ actionCount: 20, duration: 30 });
  choice.close(3);
  await clock.advance(0);
  const run = { imageUrl: move.imageUrl, title: 'squat', level: 0, rounds: 1, type: '动作分类', breakTime: 0 };
  expect(training.train.mock.calls).toEqual([[{ ...run, animCourseList: [{ ...move, loopTimes: 6 }] }]]);

  void page.startExercise();
  navigator.back();
  await clock.advance(0);
  expect([move.loopTimes, training.train.mock.calls.length]).toEqual([2, 1]);
});

test('the clip follows the cover after a second, rests while something covers it, and goes with the page', async () => {
  const { clock, videos, navigator, page } = open();
  await clock.advance(999);
  expect(page.player.value).toBeUndefined();
  await clock.advance(1);
  const clip = videos.opened[0]!;
  const isPlaying = [clip.isPlaying];
  const does = (what: () => void) => {
    what();
    isPlaying.push(clip.isPlaying);
  };
  does(() => void navigator.push('/login'));
  does(() => navigator.back());
  does(page.togglePlay);
  does(() => void navigator.push('/login'));
  does(() => navigator.back());
  does(page.togglePlay);
  expect([page.player.value, isPlaying]).toEqual([clip, [true, false, true, false, false, false, true]]);

  page.onClose();
  expect([clip.isDisposed, clock.pending]).toEqual([true, 0]);
});

test('a clip that arrives after the page has gone is let go', async () => {
  let arrive = () => {};
  const arrival = new Promise<void>((resolve) => (arrive = resolve));
  const { clock, videos, page } = open(move, () => arrival);
  page.onClose();
  arrive();
  await clock.advance(2000);
  expect([videos.opened[0]!.isDisposed, page.player.value]).toEqual([true, undefined]);
});

test.each([
  ['10000000000001', ['shoulders', 'lats']],
  ['0x1', ['biceps']],
  ['000000000000001', []],
  [null, []],
])('muscles of %j', (muscleImpact, expected) => {
  expect(selectBodyList(muscleImpact)).toEqual(expected);
});
