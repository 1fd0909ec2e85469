import { expect, test, vi } from 'vitest';
import type { CategoryCourse } from '../../../backend/course_net';
import { connectionFailure, type Reply } from '../../../backend/reply';
import { FakeHistory } from '../../../platform/fake/history';
import { Navigator } from '../../../platform/navigator';
import { DeviceVideos } from './device_videos';
import type { DevicePageSurroundings } from './surroundings';

const video = { videoLink: 'squat.mp4', videoPreview: '', deviceCategoryName: '', materialName: 'Squats' };

function open() {
  const log: string[] = [];
  const courses = {
    queryVideo: vi.fn(async () => ({ ok: true as const, data: [video] })),
    queryCategoryCourse: vi
      .fn(async (_category: unknown, _type: string) => ({ ok: true as const, data: [] }) as Reply<CategoryCourse[]>)
      .mockResolvedValueOnce(connectionFailure()),
  };
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/main-page');
  const list = new DeviceVideos(
    '单杠',
    {
      courses,
      music: { pause: () => log.push('music paused') } as unknown as DevicePageSurroundings['music'],
      track: { trackBegin: (name) => log.push(`begin ${name}`), trackEnd: (name) => log.push(`end ${name}`) },
    },
    navigator,
  );
  return { list, courses, navigator, log };
}

test('a list that fails keeps neither the others nor another try from coming', async () => {
  const { list, courses } = open();
  const shown = () => [list.videos, list.courses, list.actions].map(({ data, state }) => [state.value, data.value]);
  await list.fetchAll();
  expect(shown()).toEqual([
    ['shown', [video]],
    ['failed', undefined],
    ['shown', []],
  ]);
  await list.courses.load();
  expect(shown()[1]).toEqual(['shown', []]);
  expect(courses.queryCategoryCourse.mock.calls.map(([, type]) => type)).toEqual(['分类视频', '动作分类', '分类视频']);
});

test('whoever leaves ends the loading', async () => {
  const { list, courses } = open();
  const loading = list.fetchAll();
  list.onClose();
  await loading;
  expect([list.videos.data.value, courses.queryCategoryCourse.mock.calls]).toEqual([undefined, []]);
});

test('a video silences the music and is counted until its page closes', async () => {
  const { list, navigator, log } = open();
  const playing = list.playCounted(video);
  expect(navigator.top.value).toMatchObject({ name: '/video', arguments: { link: 'squat.mp4' } });
  expect(log).toEqual(['begin 设备教程视频页面', 'music paused']);
  navigator.top.value!.close();
  await playing;
  expect(log.at(-1)).toBe('end 设备教程视频页面');
});
