import { expect, test } from 'vitest';
import type { BaseDeiviceController } from './base_deivice_controller';
import { catalogue } from './catalogue';
import { controllers } from './devices_service';
import { connected } from './simulated/connected';
import { simulatedDevices } from './simulated/devices';

const kinds = catalogue.map(({ deviceEnum }) => deviceEnum).filter((kind) => kind !== 'weight');
const upsideDown = (hex: string) => hex.match(/../g)?.toReversed().join('') ?? '';

/** All numbers in a state, a record or whatever else is handed over */
const numbersIn = (value: unknown): number[] => {
  if (typeof value === 'number') return [value];
  return value && typeof value === 'object' ? Object.values(value).flatMap(numbersIn) : [];
};

test.each(kinds)('%s: reports that are damaged or out of range leave no figure that is none', async (kind) => {
  const all = await connected(kind, controllers[kind], (clock) =>
    simulatedDevices(clock).find((device) => device.kind === kind)!,
  );
  const { clock, device, backend } = all;
  const controller = all.controller as BaseDeiviceController & { state?: { peek(): unknown }; kcal?: number };
  const said = new Set<string>();
  const say = device.say.bind(device);
  device.say = (hex, ...to) => {
    said.add(hex);
    say(hex, ...to);
  };
  for (const press of [() => {}, ...Object.values(device.buttons)]) {
    press();
    device.count?.(3);
    await clock.advance(2000);
  }
  device.charge?.(50);
  expect(said.size).toBeGreaterThan(0);

  await controller.link(); // One of the buttons may have switched it off.
  await clock.advance(500);
  for (const hex of said) {
    for (let digits = 0; digits <= hex.length; digits += 2) {
      say(hex.slice(0, digits));
      say(hex.slice(0, digits).padEnd(hex.length, 'f'));
    }
    say(upsideDown(hex));
  }
  await clock.advance(2000);
  device.drop();
  const figures = numbersIn([controller.state?.peek(), controller.kcal, backend.requests]);
  expect(figures.filter((figure) => !Number.isFinite(figure))).toEqual([]);
  expect(numbersIn(backend.requests).filter((figure) => figure < 0)).toEqual([]);
});
