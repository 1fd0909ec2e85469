import { expect, test } from 'vitest';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { KTB28Controller } from './kinds/ktb28_controller';
import { RopeController } from './kinds/rope_controller';
import { connected } from './simulated/connected';
import { SimulatedRope } from './simulated/rope';
import { SimulatedDevice } from './simulated/simulated_device';

test('whoever signs in next finds and files nothing of a workout with which the device goes on', async () => {
  const { clock, device, controller, backend, user, workouts } = await connected(
    'ktd_28',
    KTB28Controller,
    () => new SimulatedDevice('ktd_28'),
  );
  const { value: lan } = user.userData;
  device.say('F55F070102000500');
  user.userData.value = { ...lan, userId: null };
  device.drop();

  user.userData.value = { ...lan, userId: 8 };
  expect(controller.state.value.count).toBe(0);
  await controller.link();
  await clock.advance(500);
  device.say('F55F070102000500');
  device.say('F55F070102000700');
  device.drop();
  expect(backend.requests.map(({ exerciseNumber }) => exerciseNumber)).toEqual([2]);

  user.userData.value = lan;
  await workouts.sendUnsent();
  expect(backend.requests.map(({ exerciseNumber }) => exerciseNumber)).toEqual([2, 5]);
});

test('after the app was ended in the middle of a workout, only its person finds it again', async () => {
  const disk = new MemoryDisk();
  const open = () => connected('rope', RopeController, () => new SimulatedDevice('rope'), disk);
  const { clock, device, user } = await connected('rope', RopeController, (time) => new SimulatedRope(time), disk);
  const figures = async () => {
    const { workState, count } = (await open()).controller.state.value;
    return [workState, count];
  };
  device.change({ state: 1, time: 10, count: 12 });
  expect(await figures()).toEqual(['ON', 12]);

  user.userData.value = { ...user.userData.value, userId: 8 };
  device.change({ state: 1, time: 20, count: 30 });
  await clock.advance(0);
  expect(await figures()).toEqual(['STOP', 0]);
});
