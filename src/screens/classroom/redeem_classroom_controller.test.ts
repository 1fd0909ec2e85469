import { expect, onTestFinished, test, vi } from 'vitest';
import * as z from 'zod/mini';
import type { FindIndex2Data } from '../../backend/home_net';
import { courseBundle } from '../../backend/redeem_catalogue';
import { rxCourseItem, type RxCourseItem } from '../../backend/redeem_courses';
import type { Reply } from '../../backend/reply';
import { FakeHistory } from '../../platform/fake/history';
import { Navigator } from '../../platform/navigator';
import { builtInCourseBundles } from './classroom_bundles';
import { RedeemClassroomController } from './redeem_classroom_controller';

const failure = { ok: false, why: 'offline', message: '', code: -1 } as const;
const ok = <T>(data: T): Reply<T> => ({ ok: true, data });
const course = (sent: object) => z.parse(rxCourseItem, sent);
const categories = [
  { id: 11, name: '瑜伽' },
  { id: 12, name: '力量' },
];
const free = (title: string, more = {}) => ({
  id: 1,
  type: '',
  title,
  content: null,
  imageUrl: '',
  level: null,
  explain: null,
  ...more,
});
const freeData = {
  strongManList: [free('俯卧撑')],
  goddessList: [free('芭蕾', { explain: 'Barre' })],
  aerobicFatReductionList: [free('踢拳')],
  equipmentTrainingList: [free('哑铃', { content: 'BARBELL' })],
  fitnessAccessoriesList: [free('跳绳')],
} as unknown as FindIndex2Data;

/** Answers are handed out by hand, so that tests decide which comes first. */
function open({ isGuest = false } = {}) {
  const net = {
    discover: vi.fn(
      async () => ok({ categories, intro: null }) as Reply<{ categories: typeof categories; intro: null }>,
    ),
    bundles: vi.fn(async () => ok([z.parse(courseBundle, { id: 1 })])),
    courses: vi.fn((_filter?: object) => new Promise<Reply<RxCourseItem[]>>((resolve) => lists.push(resolve))),
    toggleFavorite: vi.fn((_code: string) => new Promise<Reply<boolean>>((resolve) => marks.push(resolve))),
  };
  const lists: ((reply: Reply<RxCourseItem[]>) => void)[] = [];
  const marks: ((reply: Reply<boolean>) => void)[] = [];
  const home = { appFindIndex2: vi.fn(async (): Promise<Reply<FindIndex2Data | null>> => ok(freeData)) };
  const ask = vi.fn();
  const login = { requireLoginThen: async (action: () => unknown) => void (await (isGuest ? ask() : action())) };
  const navigator = new Navigator(new FakeHistory());
  void navigator.push('/main-page');
  const classroom = new RedeemClassroomController(net, home, login, navigator);
  onTestFinished(() => classroom.onClose());
  const titles = () => classroom.visibleCourses.value.map(({ title }) => title);
  return { classroom, net, home, ask, navigator, lists, marks, titles };
}

const settled = () => new Promise((resolve) => setTimeout(resolve));

test('opens with all courses and the tabs that the backend names', async () => {
  const { classroom, net, lists } = open();
  classroom.onInit();
  await settled();
  expect(classroom.tabs.value.map(({ key }) => key)).toEqual(['all', 'free', 'cat:11', 'cat:12']);
  expect(classroom.bundles.value).toMatchObject([{ id: '1' }]);
  expect([classroom.courses.state.value, net.courses.mock.calls]).toEqual(['loading', [[{}]]]);

  lists[0]!(ok([course({ title: '流瑜伽' })]));
  await settled();
  expect([classroom.courses.state.value, classroom.courseCount.value]).toEqual(['shown', 1]);
});

test('without categories the page can be tried again, without series it shows its own', async () => {
  const { classroom, net } = open();
  net.discover.mockResolvedValueOnce(failure);
  classroom.onInit();
  await settled();
  expect([classroom.catalogue.state.value, net.courses.mock.calls.length]).toEqual(['failed', 0]);

  net.bundles.mockResolvedValueOnce(ok([]));
  await classroom.catalogue.load();
  expect(classroom.bundles.value).toBe(builtInCourseBundles);

  classroom.selectTab(3);
  net.discover.mockResolvedValueOnce(ok({ categories: [], intro: null }));
  await classroom.catalogue.load();
  expect(classroom.currentTab.value.key).toBe('all');
});

test('the answer for an earlier tab changes nothing, nor does it end the loading sign', async () => {
  const { classroom, net, lists, titles } = open();
  classroom.onInit();
  await settled();
  classroom.selectTab(2);
  classroom.selectTab(3);
  classroom.selectTab(3);
  expect(net.courses.mock.calls.slice(1)).toEqual([[{ categoryId: '11' }], [{ categoryId: '12' }]]);

  lists[1]!(ok([course({ title: '瑜伽' })]));
  await settled();
  expect([classroom.courses.state.value, titles()]).toEqual(['loading', []]);
  lists[2]!(ok([course({ title: '深蹲' })]));
  lists[0]!(ok([]));
  await settled();
  expect([classroom.courses.state.value, titles()]).toEqual(['shown', ['深蹲']]);
});

test('the search finds a word in any text of a course, whatever its case', async () => {
  const { classroom, lists, titles } = open();
  classroom.onInit();
  await settled();
  lists[0]!(ok([course({ title: 'A', explainText: 'with a barbell' }), course({ title: 'B', coachName: '林知夏' })]));
  await settled();
  for (const [keyword, found] of [
    [' BARBELL ', ['A']],
    ['知夏', ['B']],
    ['  ', ['A', 'B']],
  ] as const) {
    classroom.setKeyword(keyword);
    expect([titles(), classroom.isSearching.value]).toEqual([found, keyword.trim() !== '']);
  }
});

test('free courses are searched too, and fetched until they are there', async () => {
  const { classroom, home } = open();
  classroom.onInit();
  await settled();
  home.appFindIndex2.mockResolvedValueOnce(failure);
  for (const index of [1, 2, 1, 2, 1]) {
    classroom.selectTab(index);
    await settled();
  }
  expect(home.appFindIndex2).toHaveBeenCalledTimes(2);
  const shown = () => classroom.freeSections.value.map(({ courses, hasLevel }) => [courses.length, hasLevel]);
  expect([shown(), classroom.courseCount.value]).toEqual([
    [
      [3, true],
      [1, false],
      [1, false],
    ],
    5,
  ]);

  classroom.setKeyword('bar');
  expect(shown()).toEqual([
    [1, true],
    [1, false],
  ]);
  classroom.setKeyword('游泳');
  expect([shown(), classroom.courseCount.value]).toEqual([[], 0]);
});

test('two taps on a bookmark flip it once, and those on others count', async () => {
  const { classroom, net, lists, marks } = open();
  classroom.onInit();
  await settled();
  const [one, other] = [course({ courseCode: 'A' }), course({ courseCode: 'B' })];
  lists[0]!(ok([one, other]));
  await settled();
  for (const tapped of [one, one, other]) void classroom.toggleFavorite(tapped);
  expect(net.toggleFavorite.mock.calls).toEqual([['A'], ['B']]);

  marks[0]!(ok(true));
  marks[1]!(failure);
  await settled();
  expect(classroom.courses.data.value!.map(({ favorited }) => favorited)).toEqual([true, false]);
  void classroom.toggleFavorite(one);
  expect(net.toggleFavorite).toHaveBeenCalledTimes(3);
});

test('the list is loaded anew once a course is left', async () => {
  const { classroom, net, navigator, lists } = open();
  classroom.onInit();
  await settled();
  lists[0]!(ok([course({ courseCode: 'A' })]));
  void classroom.openCourse({ courseCode: 'A' });
  await settled();
  expect(navigator.top.value).toMatchObject({ name: '/redeem_course', arguments: { courseCode: 'A' } });
  expect(net.courses).toHaveBeenCalledTimes(1);
  navigator.back();
  await settled();
  expect([net.courses.mock.calls.length, classroom.courses.state.value]).toEqual([2, 'loading']);
});

test('a guest is asked to log in before anything is opened or marked', async () => {
  const { classroom, net, navigator, ask } = open({ isGuest: true });
  await classroom.openCourse({ courseCode: 'A' });
  await classroom.toggleFavorite(course({ courseCode: 'A' }));
  await classroom.openFreeCourse(free('A'), true);
  expect(ask).toHaveBeenCalledTimes(3);
  expect([net.toggleFavorite.mock.calls.length, navigator.stack.value.length]).toEqual([0, 1]);
});
