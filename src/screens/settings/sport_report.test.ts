import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import * as z from 'zod/mini';
import { noUser, type LoginResponse } from '../../backend/login_response';
import { rxCourseItem } from '../../backend/redeem_courses';
import { FakeHistory } from '../../platform/fake/history';
import { Navigator } from '../../platform/navigator';
import { bmiNote, bodyFigures } from './body_figures';
import { SportReportController } from './sport_report_controller';

const figures = (height: string | null, kg: number, rest: Partial<LoginResponse> = {}) =>
  bodyFigures({ ...noUser, ...rest, height }, kg);

test.each([
  [175, 74, '24.2', '偏重 · 高于标准区间 0.3'],
  [175, 52, '17.0', '偏瘦 · 低于标准区间 1.5'],
  [171, 70, '23.9', '标准 · 高于标准区间 0.0'],
  [172, 71, '24.0', '标准 · 高于标准区间 0.1'],
  [170, 69, '23.9', '标准'],
  [160, 80, '31.2', '肥胖 · 高于标准区间 7.3'],
])('%i cm and %i kg', (height, kg, shown, note) => {
  const { bmi } = figures(String(height), kg);
  expect([bmi!.toFixed(1), bmiNote(bmi!)]).toEqual([shown, note]);
});

test('what is not known stays open, and a goal is suggested by height', () => {
  const nothing = { height: undefined, weight: undefined, bmi: undefined, goal: undefined, isGoalSuggested: false };
  expect(figures(null, -1)).toEqual({ ...nothing, minutes: undefined });
  expect(figures('0', 70)).toMatchObject({ height: 0, bmi: undefined, goal: undefined });
  expect(figures('175', 72.5, { sportMinutes: '20' })).toMatchObject({
    weight: 73,
    goal: 67,
    isGoalSuggested: true,
    minutes: 20,
  });
  expect(figures('160', -1)).toMatchObject({ goal: 56, bmi: undefined });
  expect(figures('175', 70, { goalBodyWeight: '60' })).toMatchObject({ goal: 60, isGoalSuggested: false });
});

const courses = ['高强度 HIIT', '瑜伽拉伸', '力量塑形', '普拉提'].map((categoryNames) =>
  z.parse(rxCourseItem, { categoryNames }),
);

test.each([
  ['hiit,yoga', 3],
  ['cardio', 4],
  ['boxing', 4],
  [null, 4],
])('with the preferences %s %i courses match', async (sportPref, expected) => {
  const user = { userData: signal({ ...noUser, sportPref }) };
  const classroom = { courses: async () => ({ ok: true, data: courses }) as const };
  const report = new SportReportController(user, classroom, new Navigator(new FakeHistory()), () => {});
  await report.onInit();
  expect(report.matchCount.value).toBe(expected);
});

test('the button leads to the home tab, or to where it all began', () => {
  const navigator = new Navigator(new FakeHistory());
  const showHomeTab = vi.fn();
  const report = new SportReportController({ userData: signal(noUser) }, {} as never, navigator, showHomeTab);
  const pages = () => navigator.stack.value.map(({ name }) => name);
  for (const first of ['/test', '/main-page'] as const) {
    void navigator.replaceAll(first);
    void navigator.push('/redeem_plan');
    void navigator.push('/sport_report');
    report.home();
    expect(pages()).toEqual([first]);
  }
  expect(showHomeTab).toHaveBeenCalledTimes(2);
});
