import { expect, test, vi } from 'vitest';
import { CourseInfoController } from './course_info_controller';

test('the videos are those of the course, and each is timed until it closes', async () => {
  const net = { queryVideo: vi.fn(async () => ({ ok: true as const, data: null })) };
  const happened: string[] = [];
  const navigator = { push: vi.fn(async (...to: unknown[]) => void happened.push(JSON.stringify(to))) };
  const track = {
    trackBegin: (name: string) => void happened.push(`begin ${name}`),
    trackEnd: (name: string) => void happened.push(`end ${name}`),
  };
  const info = new CourseInfoController({ id: 12 }, net, navigator as never, track);
  await info.videoList.load();
  expect([net.queryVideo.mock.calls, info.videoList.data.value]).toEqual([[[{ courseId: '12' }]], []]);

  await info.openVideo('clip.mp4');
  expect(happened).toEqual(['begin 发现页教程视频页面', '["/video",{"link":"clip.mp4"}]', 'end 发现页教程视频页面']);
});
