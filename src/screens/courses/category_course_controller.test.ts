import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import type { AnimCourse, CategoryCourse } from '../../backend/course_net';
import type { Reply } from '../../backend/reply';
import { CategoryCourseController, withLoops } from './category_course_controller';
import { newMove } from './course_run.fixture';

const course: CategoryCourse = {
  type: '分类视频',
  title: 'fat burner',
  imageUrl: 'cover',
  level: 3,
  explain: null,
  anims: '7,9',
  breakTime: 15,
  rounds: 3,
  loops: '2,3',
};

const twoMoves = [
  newMove('a', { lengthInMilliseconds: 30_000, mets: 4 }),
  newMove('b', { lengthInMilliseconds: 20_000, mets: 4 }),
];

async function open(data: Partial<CategoryCourse>, reply: Reply<AnimCourse[] | null>) {
  const net = { queryAnimCourse: vi.fn(async () => reply) };
  const training = { train: vi.fn(async () => {}) };
  const navigator = { push: vi.fn(async () => undefined) };
  const user = { currentWeight: signal(-1) };
  const page = new CategoryCourseController({ ...course, ...data }, { net, user, navigator, training });
  const figures = () => [page.duration.value, page.kcal.value];
  page.onInit();
  expect(figures()).toEqual([0, 0]);
  await new Promise((resolve) => setTimeout(resolve));
  return { page, net, user, training, figures };
}

test('a course is trained as its loops say, with figures for all of its rounds', async () => {
  const { page, net, user, training, figures } = await open({}, { ok: true, data: twoMoves });
  expect(net.queryAnimCourse.mock.calls).toEqual([['7,9', '']]);
  expect(figures()).toEqual([360, 24]);
  user.currentWeight.value = 90;
  expect(figures()).toEqual([360, 36]);

  page.startExercise();
  const animCourseList = [
    { ...twoMoves[0], loopTimes: 2 },
    { ...twoMoves[1], loopTimes: 3 },
  ];
  const run = { title: 'fat burner', imageUrl: 'cover', level: 3, rounds: 3, type: '分类视频', breakTime: 15 };
  expect(training.train.mock.calls).toEqual([[{ ...run, animCourseList }]]);
});

test('moves without length or effort are left out of the figures, and one round is the least', async () => {
  const gaps = [newMove('a', { lengthInMilliseconds: null }), newMove('b', { mets: null, lengthInMilliseconds: 1001 })];
  const { figures } = await open({ rounds: null, loops: null }, { ok: true, data: gaps });
  expect(figures()).toEqual([Math.ceil(1.001 * gaps[1]!.loopTimes!), 0]);
});

test('what has no moves yet cannot be started: refused at first, or a course without any', async () => {
  const refused = await open({}, { ok: false, why: 'server', message: '', code: 500 });
  refused.page.startExercise();
  expect(refused.page.animCourseList.state.value).toBe('failed');
  refused.net.queryAnimCourse.mockResolvedValue({ ok: true, data: twoMoves });
  await refused.page.animCourseList.load();
  refused.page.startExercise();
  expect(refused.training.train).toHaveBeenCalledOnce();

  const bare = await open({ anims: null }, { ok: true, data: twoMoves });
  bare.page.startExercise();
  expect([bare.page.animCourseList.data.value, bare.training.train.mock.calls]).toEqual([[], []]);
});

test.each([
  ['3,4', '1,1,1', [3, 4, 9]],
  ['3,4,5,6', '1,1,1', [3, 4, 5]],
  [' 3,x,', '1,1,1', [3, 9, 9]],
  [null, '1,1,1', [9, 9, 9]],
  ['3,4,5,6', '1, 7, 2, 3', [3, 5, 6]], // One can't be read, or was deleted.
])('loops %j of the moves %s', (loops, anims, expected) => {
  const moves = [1, 2, 3].map((id) => newMove('a', { id: anims === '1,1,1' ? 1 : id, loopTimes: 9 }));
  expect(withLoops(moves, { anims, loops }).map(({ loopTimes }) => loopTimes)).toEqual(expected);
});
