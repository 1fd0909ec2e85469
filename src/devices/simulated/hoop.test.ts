import { expect, test } from 'vitest';
import { BaseDeiviceController } from '../base_deivice_controller';
import { HoopCommand, hoopReports } from '../kinds/hoop_protocol';
import { connected } from './connected';
import { SimulatedHoop } from './hoop';

test('a hoop hears targets and tells what is left, least significant byte first', async () => {
  const { clock, device, controller } = await connected(
    'hoop',
    BaseDeiviceController,
    (time) => new SimulatedHoop(time),
  );
  const said: string[] = [];
  controller.valueChangeListener = ({ value }) => said.push(value);
  void controller.writeValue(HoopCommand.SEND_REQUEST_SET_COUNTS.code('2c01'));
  void controller.writeValue(HoopCommand.SEND_REQUEST_SWITCH_STATE.code('01'));
  await clock.advance(150);
  device.count(10);
  expect(device.heard).toEqual(['aa5502022c01d0', 'aa55000101ff']);
  expect(said[0]).toBe('55aa0400002c01');
  expect(hoopReports.read(said.at(-1)!)).toMatchObject({ state: 1, mode: 1, count: 290 });
  expect(hoopReports.read('55AA05000102780022010A0003B0040900400B')).toEqual({
    kind: 'live',
    state: 1,
    mode: 2,
    time: 120,
    count: 290,
    calories: 10,
    interruptCount: 3,
    speed: 1200,
    maxTurns: 9,
    battery: 64,
  });
});
