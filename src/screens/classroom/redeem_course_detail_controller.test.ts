import { expect, onTestFinished, test, vi } from 'vitest';
import * as z from 'zod/mini';
import { rxCourseItem, type RxCourseItem } from '../../backend/redeem_courses';
import type { Reply } from '../../backend/reply';
import { FakeHistory } from '../../platform/fake/history';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import { Navigator } from '../../platform/navigator';
import { StorageService } from '../../platform/storage_service';
import { LastLessons } from './last_lessons';
import { RedeemCourseDetailController } from './redeem_course_detail_controller';

const course = (sent: object) => z.parse(rxCourseItem, sent);
const film = { videoUrl: 'https://host/a.mp4' };
const yoga = course({
  id: 5,
  courseCode: 'C01',
  title: ' 瑜伽 ',
  categoryIds: '0, ,12',
  sortNo: 2,
  lessons: [
    { id: 7, title: '站姿', sortNo: 1, ...film, videoMd5: 'AB' },
    { id: 8, title: ' 坐姿 ', sortNo: 2, ...film },
    { id: 9, sortNo: 3 },
  ],
});

async function open({ isGuest = false, progress = {} as object } = {}) {
  const answers: ((data: RxCourseItem | null) => void)[] = [];
  const net = {
    detail: vi.fn(
      (_code: string) =>
        new Promise<Reply<RxCourseItem | null>>((resolve) => answers.push((data) => resolve({ ok: true, data }))),
    ),
    courses: vi.fn(async (_filter?: object): Promise<Reply<RxCourseItem[]>> => ({ ok: true, data: [] })),
  };
  const storage = await StorageService.open(new MemoryDisk());
  await storage.saveObj('rx_course_progress', progress);
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/main-page');
  const login = { requireLoginThen: async (action: () => unknown) => void (isGuest || (await action())) };
  const pauseMusic = vi.fn();
  const lastLessons = new LastLessons(storage, { userId: 1 });
  const detail = new RedeemCourseDetailController('C01', net, lastLessons, login, navigator, pauseMusic);
  detail.onInit();
  onTestFinished(() => detail.onClose());
  const answer = async (request: number, data: RxCourseItem | null) => {
    answers[request]!(data);
    await settled();
  };
  const opened = () => navigator.stack.value.slice(1).map(({ name, arguments: given }) => [name, given]);
  return { detail, net, answer, opened, storage, lastLessons, pauseMusic };
}

const settled = () => new Promise((resolve) => setTimeout(resolve));

test('the start bar goes on with the lesson that was trained last', async () => {
  const others = { C02: { lessonId: 1, userId: 2 } };
  const { detail, answer, opened, storage } = await open({ progress: { C01: { lessonId: 8 }, ...others } });
  await answer(0, yoga);
  expect([detail.resumeIndex.value, detail.lastLessonId.value]).toEqual([2, 8]);

  void detail.startTraining();
  void detail.startTraining();
  await settled();
  expect(opened()).toEqual([['/pose_comparison', expect.objectContaining({ id: 'C01-L8', title: ' 坐姿 ' })]]);
  expect(storage.getObj('rx_course_progress', z.unknown())).toEqual({
    C01: { lessonId: 8, percent: 0, userId: 1 },
    ...others,
  });
});

test.each([
  [{ C01: { lessonId: 99 } }],
  [{ C01: { lessonId: 8, userId: 2 } }],
  [{ C01: { lessonId: '8' } }],
  [{ C01: 8 }],
  [[8]],
])('with %j it begins with the first', async (progress) => {
  const { detail, answer } = await open({ progress });
  await answer(0, yoga);
  expect([detail.resumeLesson.value?.id, detail.resumeIndex.value]).toEqual([7, 1]);
});

test('a lesson that was trained from its row is the last one; a preview and one without a video change nothing', async () => {
  const { detail, answer, opened, lastLessons, pauseMusic } = await open();
  await answer(0, yoga);
  await detail.playLesson(yoga.lessons[0]!);
  expect(opened()).toEqual([['/video', { link: film.videoUrl, courseId: 'C01-L7', videoMd5: 'ab' }]]);
  await detail.trainLesson(yoga.lessons[1]!);
  await detail.trainLesson(yoga.lessons[2]!); // Has no video.
  expect(opened()).toHaveLength(2);
  expect(pauseMusic).toHaveBeenCalledTimes(2);
  expect([detail.lastLessonId.value, detail.resumeIndex.value]).toEqual([8, 2]);
  expect(lastLessons.lastLessonId('C01')).toBe(8);
});

test('guests start nothing, and neither does a course without lessons', async () => {
  const guest = await open({ isGuest: true });
  await guest.answer(0, yoga);
  await guest.detail.startTraining();
  expect([guest.opened(), guest.detail.lastLessonId.value]).toEqual([[], undefined]);

  const empty = await open();
  await empty.answer(0, course({ courseCode: 'C01' }));
  await empty.detail.startTraining();
  expect([empty.opened(), empty.detail.lastLessonId.value]).toEqual([[], undefined]);
});

test('the three courses that follow in the category are offered, and open in the same page', async () => {
  const { detail, net, answer } = await open();
  const places = [
    [4, 2],
    [6, 2],
    [1, 9],
    [2, 3],
    [3, 3],
    [7, 1],
  ];
  const category = places.map(([id, sortNo]) => course({ id, sortNo, courseCode: `C1${id}` }));
  net.courses.mockResolvedValue({ ok: true, data: [...category, yoga] });
  await answer(0, yoga);
  expect(net.courses.mock.calls).toEqual([[{ categoryId: '12' }]]);
  expect(detail.related.data.value?.map(({ id }) => id)).toEqual([6, 2, 3]);

  const [first, second] = detail.related.data.value!;
  detail.openRelated(first!);
  detail.openRelated(second!);
  expect([detail.course.state.value, detail.related.data.value]).toEqual(['loading', undefined]);
  await answer(2, second!);
  await answer(1, first!); // Asked for earlier, and too late now.
  expect(detail.course.data.value?.courseCode).toBe('C12');
});
