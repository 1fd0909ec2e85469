import { effect, signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import { FakeAudioPlayer } from '../../platform/fake/audio_player';
import { FakeClock } from '../../platform/fake/clock';
import { FakeVideoPlayers, type FakeVideoPlayer } from '../../platform/fake/video_player';
import type { OpenVideoPlayer } from '../../platform/video_player';
import { totalOf } from './course_run';
import { newMove, newRun } from './course_run.fixture';
import { CourseVideoController } from './course_video_controller';
import { SessionSounds } from './session_sounds';

/** A session with clips of four seconds. `arrive` holds an opening up or lets it fail. */
function begin(data = newRun(), arrive: (address: string) => Promise<void> | void = () => {}) {
  const clock = new FakeClock();
  const videos = new FakeVideoPlayers();
  const openVideo: OpenVideoPlayer = async (source, options) => {
    await arrive('address' in source ? source.address : '');
    const player = (await videos.open(source, options)) as FakeVideoPlayer;
    player.change({ durationMs: 4000 });
    return player;
  };
  const players = { countDown: new FakeAudioPlayer(), go: new FakeAudioPlayer(), music: new FakeAudioPlayer() };
  const close = vi.fn();
  const [isInForeground, isCovered] = [signal(true), signal(false)];
  const keys = { pause() {}, play() {} };
  const session = new CourseVideoController({
    route: { arguments: { data }, isCovered, close },
    lifecycle: { isInForeground },
    mediaKeys: { take: (taken) => (Object.assign(keys, taken), () => {}) },
    openVideo,
    sounds: new SessionSounds(players, clock),
    user: { currentWeight: signal(-1) },
    clock,
  });
  const start = clock.now();
  const phases: string[] = [];
  effect(() => void phases.push(`${(clock.now() - start) / 1000} ${session.phase.value}`));
  void session.onInit();
  /** To a moment of the session, in seconds */
  const until = (seconds: number) => clock.advance(start + seconds * 1000 - clock.now());
  return { session, clock, videos, players, close, phases, until, isInForeground, isCovered, keys };
}

const record = (title: string, duration: number) => ({ title, duration, kcal: (60 * 6 * duration) / 3_600_000 });

test('a course of two rounds whose bike is rebuilt on the way', async () => {
  const { session, phases, close, players, videos, until } = begin(
    newRun({
      type: '分类视频',
      rounds: 2,
      breakTime: 3,
      animCourseList: [newMove('a', { mode: 'Mode_A' }), newMove('c', { mode: 'Mode_C' })],
    }),
  );
  await until(15.9);
  expect([session.modeMaterial.value?.icon, session.breakTimeStr.value]).toEqual([
    'assets/img/Mode_default_to_A.gif',
    '00:00',
  ]);
  await until(150);
  expect(phases).toEqual([
    ...['0 roundStart', '5 preparation', '16 loading', '16 countdown', '20 play'],
    ...['28 break', '32 modeChange', '43 loading', '43 countdown', '47 play'],
    ...['55 break', '59 modeChange', '70 roundStart', '75 loading', '75 countdown', '79 play'],
    ...['87 break', '91 modeChange', '102 loading', '102 countdown', '106 play', '114 finished'],
  ]);
  const round = [record('a', 8000), record('c', 8000)];
  expect(close.mock.calls).toEqual([[{ roundDataList: [round, round], isFinished: true }]]);
  expect([players.countDown.played.length, players.go.played.length, players.music.played.length]).toEqual([12, 4, 4]);
  expect(videos.opened.filter(({ isDisposed }) => !isDisposed)).toEqual([]);
});

test("a move's own break follows it, and no rebuilding where the bike stays as it is", async () => {
  const same = { mode: 'Mode_B1' };
  const { phases, until } = begin(newRun({ animCourseList: [newMove('a', same), newMove('b', same), newMove('c')] }));
  await until(100);
  expect(phases.filter((phase) => /break|modeChange|finished/.test(phase))).toEqual([
    '28 break',
    '46 break',
    '64 finished',
  ]);
});

test('who pauses while being counted in hears no music and is counted in anew', async () => {
  const { session, players, until, phases } = begin();
  await until(18.5);
  session.touchVideo();
  session.pauseVideo();
  await until(60);
  expect([session.phase.value, players.countDown.played.length, players.music.isPlaying.value]).toEqual([
    'countdown',
    3,
    false,
  ]);
  session.resumeVideo();
  await until(65);
  expect([phases.at(-1), players.music.isPlaying.value]).toEqual(['64 play', true]);
});

test.each([
  ['the start of a round', 2, ['104 preparation', '115 loading', '115 countdown', '119 play', '127 finished']],
  ['a break', 8.5, ['107 loading', '107 countdown', '111 play', '119 finished']],
  ['the countdown', 18.5, ['104 play', '112 finished']],
  ['a clip', 22, ['106 finished']],
])('who looks at something else during %s hears nothing there and misses nothing', async (_, leftAt, rest) => {
  for (const isThere of ['isInForeground', 'isCovered'] as const) {
    const { players, videos, phases, until, [isThere]: place } = begin();
    const soFar = () => [phases.length, players.countDown.played.length, players.music.played.length];
    await until(leftAt);
    const before = soFar();
    place.value = !place.value;
    await until(100);
    expect([soFar(), players.music.isPlaying.value, videos.opened[0]!.isPlaying]).toEqual([before, false, false]);
    place.value = !place.value;
    await until(130);
    expect(phases.slice(before[0])).toEqual(rest);
  }
});

test('a clip that is late because people looked at something else is asked for again, not given up', async () => {
  let arrive = () => {};
  const { phases, until, isInForeground } = begin(newRun(), () => new Promise((resolve) => (arrive = resolve)));
  await until(17);
  isInForeground.value = false;
  await until(100);
  isInForeground.value = true;
  await until(105);
  arrive();
  await until(106);
  expect(phases.slice(2)).toEqual(['16 loading', '105 countdown']);
});

test('the keys on earphones pause the course and let it go on', async () => {
  const { session, players, videos, keys, until } = begin();
  const state = () => [session.isPaused.value, players.music.isPlaying.value, videos.opened[0]!.isPlaying];
  await until(17);
  keys.play(); // So say those with a single button as long as nothing is heard.
  expect(state()).toEqual([true, false, false]);
  keys.play();
  await until(23);
  keys.pause();
  await until(50);
  expect([...state(), session.formatPostion.value]).toEqual([true, false, false, '00:06']);
  keys.play();
  expect(state()).toEqual([false, true, true]);
});

test("people's own music plays on over clips and pauses, until they press play for that of the course", async () => {
  const { session, players, keys, until } = begin(newRun({ animCourseList: [newMove('a'), newMove('b')] }));
  const { music } = players;
  await until(22);
  music.interrupt();
  await until(40);
  session.pauseVideo();
  session.resumeVideo();
  expect([session.phase.value, music.played.length]).toEqual(['play', 1]);
  keys.play();
  expect(music.isPlaying.value).toBe(true);
});

test('who puts on their own music in another app hears it from then on', async () => {
  const { players, isInForeground, until } = begin(newRun({ animCourseList: [newMove('a'), newMove('b')] }));
  const { music } = players;
  await until(21);
  isInForeground.value = false;
  expect([music.isPlaying.value, music.volume]).toEqual([true, 0]);
  await until(30);
  music.interrupt();
  isInForeground.value = true;
  await until(60);
  expect([music.isPlaying.value, music.played.length]).toEqual([false, 1]);
});

test('who looks at something else twice in a break hears music through the whole next clip', async () => {
  const { players, isInForeground, until } = begin(newRun({ animCourseList: [newMove('a', { loopTimes: 20 })] }));
  for (const leftAt of [7, 9]) {
    await until(leftAt);
    isInForeground.value = false;
    await until(leftAt + 1);
    isInForeground.value = true;
  }
  await until(90);
  expect([players.music.isPlaying.value, players.music.volume]).toEqual([true, 0.7]);
});

test('music that the browser lets go on after a call is silent in a break, and back with the next clip', async () => {
  const { session, players, until } = begin(newRun({ animCourseList: [newMove('a'), newMove('b')] }));
  const { music } = players;
  await until(22);
  music.interrupt();
  await until(30);
  void music.play();
  expect([session.phase.value, music.isPlaying.value]).toEqual(['break', false]);
  await until(40);
  expect([session.phase.value, music.isPlaying.value]).toEqual(['play', true]);
});

test('only what is seen counts, and who leaves keeps it', async () => {
  const { session, players, videos, close, until } = begin();
  await until(22);
  session.touchVideo();
  session.pauseVideo();
  await until(100);
  expect([session.formatPostion.value, session.totalDurationStr.value, players.music.isPlaying.value]).toEqual([
    '00:06',
    '00:02',
    false,
  ]);
  session.resumeVideo();
  await until(101);
  videos.opened[0]!.change({ isBuffering: true });
  await until(130);
  session.exit();
  session.exit();
  expect(close.mock.calls).toEqual([[{ roundDataList: [[record('squat', 3000)]], isFinished: false }]]);
});

test('what is done of a clip can be kept while it plays, and one of unknown length counts as it was seen', async () => {
  const { session, close, until } = begin(newRun({ animCourseList: [newMove('a', { lengthInMilliseconds: null })] }));
  const kept: number[] = [];
  effect(() => void kept.push(totalOf(session.trained.value).duration));
  await until(23.5);
  expect([kept, session.totalDurationStr.value]).toEqual([[0, 1000, 2000, 3000], '00:03']);
  await until(40);
  expect(totalOf(session.trained.value).duration).toBe(8000);
  expect(close.mock.calls).toEqual([[{ roundDataList: [[record('a', 8000)]], isFinished: true }]]);
});

test('the skip button leads to the rebuilding first, and does nothing outside a break', async () => {
  const { session, phases, until } = begin(
    newRun({ animCourseList: [newMove('a'), newMove('c', { mode: 'Mode_C' })] }),
  );
  session.jumpBreakTime();
  for (const moment of [6, 7, 20, 21]) {
    await until(moment);
    session.jumpBreakTime();
    await until(moment + 0.2);
    session.jumpBreakTime(); // A second tap
  }
  await until(22);
  expect(phases).toEqual([
    ...['0 roundStart', '5 preparation', '6 loading', '6 countdown', '10 play'],
    ...['18 break', '20 modeChange', '21 loading', '21 countdown'],
  ]);
});

test('a clip that is gone or slow leaves the choice to try again or to leave', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  let isGone = true;
  const gone = begin(newRun({ animCourseList: [newMove('a'), newMove('b')] }), () => {
    if (isGone) throw new Error('404');
  });
  await gone.until(17);
  gone.session.retry();
  await gone.until(18);
  expect(gone.phases.slice(2)).toEqual(['16 loading', '16 broken', '17 loading', '17 broken']);
  isGone = false;
  gone.session.retry();
  await gone.until(23);
  expect(gone.session.phase.value).toBe('play');

  gone.videos.opened[0]!.change({ hasFailed: true, isPlaying: false });
  await gone.until(24);
  expect([gone.session.phase.value, gone.players.music.isPlaying.value]).toEqual(['broken', false]);
  gone.session.exit();
  expect(gone.close).toHaveBeenCalledOnce();
  await gone.until(25);
  expect(gone.videos.opened.map(({ isDisposed }) => isDisposed)).toEqual([true, true]);

  // The second try goes on waiting for what is on its way already.
  const arrivals: (() => void)[] = [];
  const slow = begin(newRun(), () => new Promise((resolve) => void arrivals.push(resolve)));
  await slow.until(27);
  slow.session.retry();
  await slow.until(30);
  for (const arrive of arrivals) arrive();
  await slow.until(31);
  expect([slow.phases.slice(3), arrivals.length]).toEqual([['26 broken', '27 loading', '30 countdown'], 1]);
});

test('nobody waits for ever for the first picture of a clip, and a second try keeps what has arrived', async () => {
  const { session, videos, phases, until } = begin();
  await until(10);
  const [clip] = videos.opened;
  let arrive = () => {};
  clip!.play = () => new Promise((resolve) => (arrive = resolve));
  await until(27);
  session.retry();
  await until(29);
  arrive();
  await until(30);
  expect([phases.slice(2), videos.opened.length]).toEqual([
    ['16 loading', '26 broken', '27 loading', '29 countdown'],
    1,
  ]);
});

test('the next clip is opened ahead, but takes nothing of a slow connection from the one that plays', async () => {
  const { videos, until } = begin(newRun({ animCourseList: [newMove('a'), newMove('b')] }));
  await until(15);
  videos.opened[0]!.change({ isLoading: true });
  await until(24);
  expect(videos.opened.length).toBe(1);
  videos.opened[0]!.change({ isLoading: false });
  await until(25);
  expect(videos.opened.map(({ source }) => source)).toEqual([{ address: '/a.mp4' }, { address: '/b.mp4' }]);
});

test('a clip that could not be fetched ahead is asked for again when its turn comes', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const tried: string[] = [];
  const { phases, until } = begin(newRun({ animCourseList: [newMove('a'), newMove('b')] }), (address) => {
    tried.push(address);
    if (tried.indexOf(address) === tried.length - 1) throw new Error('offline');
  });
  await until(40);
  expect(phases.slice(2)).toEqual([
    ...['16 loading', '16 countdown', '20 play'],
    ...['28 break', '34 loading', '34 countdown', '38 play'],
  ]);
  expect(tried).toEqual(['/a.mp4', '/a.mp4', '/b.mp4', '/b.mp4']);
});

test('who gives up because the next clip is gone keeps what was trained before, once', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { session, close, phases, until } = begin(
    newRun({ animCourseList: [newMove('a'), newMove('b')] }),
    (address) => {
      if (address === '/b.mp4') throw new Error('404');
    },
  );
  await until(35);
  session.exit();
  expect(phases.at(-1)).toBe('34 broken');
  expect(close.mock.calls).toEqual([[{ roundDataList: [[record('a', 8000)]], isFinished: false }]]);
});

test('whenever the page goes, nothing of it stays', async () => {
  const data = newRun({ rounds: 2, animCourseList: [newMove('a'), newMove('c', { mode: 'Mode_C' })] });
  for (let moment = 0.5; moment < 110; moment += 3.1) {
    const { session, clock, players, videos, close, until } = begin(data);
    await until(moment);
    if (close.mock.calls.length) break;
    session.onClose();
    await until(moment + 120);
    const heard = Object.values(players).filter(({ isPlaying }) => isPlaying.value);
    const open = videos.opened.filter(({ isDisposed }) => !isDisposed);
    expect([moment, clock.pending, heard, open, close.mock.calls]).toEqual([moment, 0, [], [], []]);
  }
});
