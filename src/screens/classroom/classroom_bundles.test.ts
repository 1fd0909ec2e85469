import { expect, test } from 'vitest';
import * as z from 'zod/mini';
import { courseBundle } from '../../backend/redeem_catalogue';
import { builtInCourseBundles, bundleIdOf, bundleItemIdOf } from './classroom_bundles';

const sent = [
  { id: 'a', items: [{ id: 7 }] },
  { id: 'b', items: [{ id: 7 }, { id: 8 }] },
].map((bundle) => z.parse(courseBundle, bundle));

test.each([
  ['塑形 普拉提', 0, builtInCourseBundles, 'post-pilates', 'postnatal'],
  ['塑形普拉提 入门', 0, builtInCourseBundles, undefined, undefined],
  ['太极拳', 302, builtInCourseBundles, '302', undefined],
  ['太极拳', 0, sent, undefined, undefined],
  ['', 7, sent, '7', 'a'],
  ['', 8, sent, '8', 'b'],
])('%s with item %s', (title, bundleItemId, bundles, itemId, bundleId) => {
  const course = { title, bundleItemId };
  expect([bundleItemIdOf(course, bundles), bundleIdOf(course, bundles)]).toEqual([itemId, bundleId]);
});
