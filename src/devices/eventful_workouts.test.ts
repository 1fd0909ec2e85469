import { expect, test } from 'vitest';
import { FakeClock } from '../platform/fake/clock';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { controllers } from './devices_service';
import { connected } from './simulated/connected';
import { simulatedDevices } from './simulated/devices';
import type { SteeredController, SteeredState } from './steered_controller';

/** The same numbers in each run, from 0 up to 1 */
const randomly = (seed: number) => () => (seed = (seed * 48_271) % 0x7fff_ffff) / 0x7fff_ffff;

test.each(['rope', 'll_rope', 'hoop', 'ktd_28', 'wheel', 'horizontalbar'] as const)(
  '%s: whatever happens in whatever order, each repetition is filed once',
  async (kind) => {
    for (let life = 1; life <= 40; life++) {
      const random = randomly(life * 7919);
      const clock = new FakeClock();
      const device = simulatedDevices(clock).find((one) => one.kind === kind)!;
      let disk = new MemoryDisk();
      const open = async () => {
        const app = await connected(kind, controllers[kind], () => device, disk, clock);
        return { ...app, controller: app.controller as unknown as SteeredController<SteeredState> };
      };
      let { controller, navigator, backend, workouts } = await open();
      let filedBefore = 0;
      const filed = () => backend.requests.reduce((sum, { exerciseNumber }) => sum + exerciseNumber, filedBefore);
      let done = 0;
      const count = device.count!.bind(device);
      device.count = (times) => {
        done += times;
        count(times);
      };

      const end = async () => {
        controller.ask?.('STOP');
        await clock.advance(10);
        while (navigator.stack.peek().length > 1) {
          navigator.top.peek()!.close(true as never); // The question, then the sheet
          await clock.advance(200);
        }
      };
      const events = [
        () => controller.ask?.('ON'),
        () => controller.ask?.('PAUSE'),
        end,
        () => controller.state.peek().workState === 'ON' && device.count!(3),
        async () => {
          device.isDeaf = true; // Out of reach before the phone notices, it goes on with what was to be paused or ended.
          await events[random() < 0.5 ? 1 : 2]!();
          await clock.advance(500);
          device.drop();
          device.isDeaf = false;
          await clock.advance(2000 * random());
          await controller.link();
        },
        ...(['isAway', 'isPageAway'] as const).map((isAway) => async () => {
          const isOn = controller.state.peek().workState === 'ON';
          if (isOn) device.count!(3);
          device[isAway] = true;
          if (isOn) device.count!(3);
          await clock.advance(5000 * random());
          device[isAway] = false;
          if (controller.deviceState.peek() === 'DISCONNECTED') await controller.link(); // It was lost again too soon.
        }),
        async () => {
          filedBefore = filed();
          const left = [...disk.written];
          controller.disconnect(); // The app is ended: what it still does here is seen by nobody.
          await clock.advance(2000 * random());
          disk = new MemoryDisk();
          for (const [key, value] of left) disk.written.set(key, value);
          ({ controller, navigator, backend, workouts } = await open());
          await workouts.sendUnsent();
        },
        ...Object.values(device.buttons),
      ];
      for (let step = 0; step < 25; step++) {
        await events[Math.floor(events.length * random())]!();
        await clock.advance(300 + 1500 * random());
      }
      await end();
      await clock.advance(1000);
      device.drop();
      expect({ life, filed: filed() }).toEqual({ life, filed: done });
    }
  },
);
