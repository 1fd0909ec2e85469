import { existsSync } from 'node:fs';
import { expect, test } from 'vitest';
import { ModeMaterial } from './mode_material';

test.each([
  ['Mode_C', 'Mode_A', 'bikeAsCoreClimber', 'A_to_C'],
  ['Mode_B2', '', 'bikeAsUprightWithDumbbells', 'default_to_B2'],
  ['Mode_D', 'Mode_D', 'bikeAsHellCore', 'default_to_D'],
  ['Mode_open', 'Mode_B1', 'bikeOpenHandles', 'close_to_open'],
  ['Mode_A', 'Mode_close', 'bikeUnknownChange', 'open_to_close'],
  ['', 'Mode_A', 'bikeUnknownChange', 'open_to_close'],
])('%s after "%s"', (current, before, name, film) => {
  const material = new ModeMaterial(current, before);
  expect([material.name, material.icon]).toEqual([name, `assets/img/Mode_${film}.gif`]);
});

test('every change has its film, and no change none', () => {
  const modes = ['Mode_A', 'Mode_B1', 'Mode_B2', 'Mode_C', 'Mode_D'];
  const films = modes.flatMap((current) => ['', ...modes].map((before) => new ModeMaterial(current, before).icon));
  expect(films.filter((film) => !existsSync(`public/${film}`))).toEqual([]);
  expect([new ModeMaterial('', '').name, new ModeMaterial('', '').icon]).toEqual(['', '']);
});
