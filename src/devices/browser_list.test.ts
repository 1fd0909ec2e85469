import { expect, test } from 'vitest';
import { FakePeripheral } from '../platform/fake/radio';
import { browserList, listToReconnect } from './browser_list';
import { catalogue } from './catalogue';

const isOffered = (device: FakePeripheral, list: ReturnType<typeof browserList>) =>
  list.filters.some(device.fits) && list.suits(device.name ?? '');

test.each(catalogue.filter(({ profiles }) => profiles.length > 0))(
  '$localName is found, however its name begins',
  ({ blueNameTag, deviceEnum, profiles }) => {
    const isUnnamed = deviceEnum === 'stair_climber';
    const device = new FakePeripheral(isUnnamed ? 'Hi-ZRNPL-100' : `ZRN ${blueNameTag}-1`, profiles[0]!);
    const rope = new FakePeripheral('Hi-UMCA-1');
    expect([isOffered(device, browserList(deviceEnum)), isOffered(device, browserList())]).toEqual([true, !isUnnamed]);
    expect(isOffered(rope, browserList(deviceEnum))).toBe(deviceEnum === 'rope');
    device.isNameless = true; // Then only the person can say what it is.
    expect([isOffered(device, browserList(deviceEnum)), isOffered(device, browserList())]).toEqual([true, false]);
  },
);

test('a bound device may have got another name, but not that of another kind', () => {
  const names = ['Hi-UMCA-1', 'BT05', '', 'Hi-ZRNQX-1'];
  expect(names.map(listToReconnect('rope').suits)).toEqual([true, true, true, false]);
});
