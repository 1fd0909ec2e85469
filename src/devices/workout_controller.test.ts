import { expect, test } from 'vitest';
import { KTB28Controller } from './kinds/ktb28_controller';
import { connected } from './simulated/connected';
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
