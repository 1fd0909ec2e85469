import { expect, test, vi } from 'vitest';
import * as z from 'zod/mini';
import { courseBundle, rxOptItem, type CourseBundle, type RxOptItem } from '../../backend/redeem_catalogue';
import { rxCourseItem, type RxCourseItem } from '../../backend/redeem_courses';
import type { CourseFilter } from '../../backend/redeem_net';
import type { Reply } from '../../backend/reply';
import { RedeemFilterController } from './redeem_filter_controller';

const failure = { ok: false, why: 'offline', message: '', code: -1 } as const;
const ok = <T>(data: T): Reply<T> => ({ ok: true, data });
const yoga = z.parse(rxCourseItem, { title: '瑜伽Yoga' });
const squats = z.parse(rxCourseItem, { title: '深蹲', bundleItemId: 7 });

function open() {
  const net = {
    bundles: vi.fn(async (): Promise<Reply<CourseBundle[]>> => failure),
    opts: vi.fn(async (): Promise<Reply<RxOptItem[]>> => failure),
    courses: vi.fn(async (_filter: CourseFilter): Promise<Reply<RxCourseItem[]>> => ok([yoga, squats])),
  };
  const filter = new RedeemFilterController(net);
  const found = () => filter.results.data.value?.map(({ title }) => title);
  return { filter, net, found };
}

test('choices are sent in the order of the taps, and topics not at all', async () => {
  const { filter, net, found } = open();
  await filter.onInit();
  const none = { durationBucket: '', level: '', bodyPart: '', brand: '', equipment: '' };
  expect([net.courses.mock.lastCall, found()]).toEqual([[none], ['瑜伽Yoga', '深蹲']]);

  for (const key of ['le10', 'ge30', 'le10', 'le10']) await filter.toggle('duration', key);
  await filter.toggle('brand', 'orvane');
  await filter.toggle('category', 'postnatal');
  expect(net.courses).toHaveBeenLastCalledWith({ ...none, durationBucket: 'ge30,le10', brand: 'orvane' });
  expect(found()).toEqual(['瑜伽Yoga']); // Known by its title, as long as the series are the app's own.

  net.bundles.mockResolvedValue(ok([z.parse(courseBundle, { id: 'postnatal', items: [{ id: 7 }] })]));
  await filter.toggle('brand', '');
  expect([net.courses.mock.lastCall![0].brand, found()]).toEqual(['', ['深蹲']]);
  await filter.reset();
  expect([net.courses.mock.lastCall, found()]).toEqual([[none], ['瑜伽Yoga', '深蹲']]);
});

test('each kind of choices is replaced by those that the backend sends of it', async () => {
  const { filter, net } = open();
  const options = [
    { kind: 'body', name: '背部' },
    { kind: 'body' },
    { kind: 'brand', name: 'Nameless' },
    { kind: 'colour', name: '红' },
  ];
  net.bundles.mockResolvedValue(ok([]));
  net.opts.mockResolvedValue(ok(options.map((option) => z.parse(rxOptItem, option))));
  await filter.onInit();
  expect([filter.bodyParts.value, filter.brands.value.length, filter.equipment.value.length]).toEqual([['背部'], 2, 4]);
  expect(filter.bundles.value).toHaveLength(4);
});

test('only the newest choice counts, and what was found stays when a search fails', async () => {
  const { filter, net, found } = open();
  await filter.onInit();
  const answers: ((reply: Reply<RxCourseItem[]>) => void)[] = [];
  const later = () => new Promise<Reply<RxCourseItem[]>>((resolve) => answers.push(resolve));
  net.courses.mockImplementationOnce(later).mockImplementationOnce(later);
  const searches: Promise<void>[] = [];
  for (const level of ['1', '2']) {
    searches.push(filter.toggle('level', level));
    await vi.waitFor(() => expect(answers).toHaveLength(searches.length));
  }
  answers[0]!(ok([yoga]));
  await searches[0];
  expect([filter.isLoading.value, found()]).toEqual([true, ['瑜伽Yoga', '深蹲']]);
  answers[1]!(ok([squats]));
  await searches[1];
  expect([filter.isLoading.value, found()]).toEqual([false, ['深蹲']]);

  net.courses.mockResolvedValueOnce(failure);
  await filter.toggle('level', '3');
  expect([filter.isLoading.value, found()]).toEqual([false, ['深蹲']]);
});
