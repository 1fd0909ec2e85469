import { expect, test, vi } from 'vitest';
import { connectionFailure } from '../../../backend/reply';
import { FakeHistory } from '../../../platform/fake/history';
import { Navigator } from '../../../platform/navigator';
import { DeviceVideos } from './device_videos';
import type { DevicePageSurroundings } from './surroundings';

const video = { videoLink: 'squat.mp4', videoPreview: '', deviceCategoryName: '', materialName: 'Squats' };

function open() {
  const log: string[] = [];
  const courses = {
    queryVideo: vi.fn(async () => ({ ok: true as const, data: [video] })),
    queryCategoryCourse: vi.fn(async (_category: unknown, _type: string) => connectionFailure()),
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

test('a request that fails ends the loading; what is there stays', async () => {
  const { list, courses } = open();
  await list.fetchAll();
  expect([list.videos.value, list.state.value]).toEqual([[video], 'failed']);
  expect(courses.queryCategoryCourse.mock.calls).toEqual([['单杠', '分类视频']]);
  const left = open();
  const loading = left.list.fetchAll();
  left.list.onClose();
  await loading;
  expect([left.list.videos.value, left.courses.queryCategoryCourse.mock.calls]).toEqual([[], []]);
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
