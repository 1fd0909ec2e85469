import { numberOfHex } from '../../platform/bluetooth_text';
import type { Clock } from '../../platform/clock';
import { llRopeReports } from '../kinds/ll_rope_controller';
import { SimulatedFirmware, withFirmware } from './firmware';
import { isAtTarget, SimulatedDevice } from './simulated_device';

const jumpsASecond = 2;
const [stopped, running, paused] = [0, 1, 2];
const nothingDone = { time: 0, count: 0, currentJumps: 0, kcal: 0 };
const states: Partial<Record<string, number>> = { '0304': paused, '0305': running, '0306': stopped };
const modes: Partial<Record<string, number>> = { '0301': 1, '0302': 2, '0303': 3 };

/** Begins with the first jump. Brings the workouts that it did alone whenever its clock is set, until it may forget them. */
export class SimulatedLLRope extends SimulatedDevice {
  #battery = 70;
  live = { state: stopped, time: 0, count: 0, speed: 120, trips: 0, currentJumps: 0, kcal: 0 };
  #mode = { mode: 1, target: 0 };
  #workouts: { moment: number; time: number; count: number; kcal: number }[] = [];

  constructor(private readonly clock: Clock) {
    super('ll_rope', withFirmware('ll_rope'));
    clock.every(1000, () => {
      if (this.live.state !== running) return;
      this.live.time++;
      this.count(jumpsASecond);
    });
  }

  readonly #firmware = new SimulatedFirmware(this, (...wait) => this.clock.after(...wait));

  override readonly buttons = {
    ...this.#firmware.buttons,
    'Start / pause': () => this.#change({ state: this.live.state === running ? paused : running }),
    End: () => this.#change({ state: stopped }),
    Trip: () => this.#change({ trips: this.live.trips + 1, currentJumps: 0 }),
  };

  override hear(hex: string, characteristic: string) {
    if (this.#firmware.hear(hex, characteristic)) return;
    const command = hex.slice(0, 4);
    const state = states[command];
    const mode = modes[command];
    if (command === '0200') this.charge(this.#battery);
    if (command === '0400') this.#change({});
    if (command === '1000') this.say(llRopeReports.write('mode', this.#mode));
    if (command === '0100') {
      this.say('0741312d4c4c'); // "A1-LL", its type
      for (const workout of this.#workouts) this.say(llRopeReports.write('workout', workout));
    }
    if (command === '0308') this.#workouts = [];
    if (state !== undefined) this.#change({ state });
    if (mode !== undefined) {
      this.#mode = { mode, target: numberOfHex(hex.slice(4), 'little') };
      this.live = { ...this.live, ...nothingDone, state: stopped };
      this.say(llRopeReports.write('mode', this.#mode));
    }
  }

  override count(jumps: number) {
    if (this.live.state === stopped) this.#change({ state: running });
    const count = (this.live.count + jumps) % 10_000;
    this.#change({ state: running, count, currentJumps: this.live.currentJumps + jumps, kcal: Math.round(count / 20) });
  }

  override charge(percent: number) {
    this.#battery = percent;
    this.say(llRopeReports.write('battery', { percent }));
  }

  override storeWorkout() {
    const moment = Math.floor(this.clock.now() / 1000) - 3600 * (this.#workouts.length + 1);
    this.#workouts.push({ moment, time: 300, count: 450, kcal: 40 });
  }

  #change(changes: Partial<typeof this.live>) {
    const isBeginning = this.live.state === stopped && changes.state === running;
    Object.assign(this.live, isBeginning && nothingDone, changes);
    this.say(llRopeReports.write('live', this.live));
    if (this.live.state === running && isAtTarget({ ...this.live, ...this.#mode })) this.#change({ state: stopped });
  }
}
