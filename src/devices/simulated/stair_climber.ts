import { hexOfBytes, hexOfNumber, numberOfHex } from '../../platform/bluetooth_text';
import type { Clock } from '../../platform/clock';
import { StairClimberCommand, stairClimberReports } from '../kinds/stair_climber_protocol';
import { isAtTarget, SimulatedDevice } from './simulated_device';

const [stopped, running, paused] = [0, 1, 2];
const [free, countdownOfTime, countdownOfSteps] = [1, 2, 3];
const nothingDone = { time: 0, count: 0 };
const productType = 'PL-1';

/** Counts by itself once it was started, and stops when nothing is left. Least significant byte first. */
export class SimulatedStairClimber extends SimulatedDevice {
  #battery = 75;
  live = { state: stopped, time: 0, count: 0, target: 0, mode: free };
  #workouts: { flags: number; moment: number; time: number; count: number; kcalTenths: number }[] = [];

  constructor(private readonly clock: Clock) {
    super('stair_climber');
    clock.every(1000, () => {
      if (this.live.state !== running) return;
      this.live.time++;
      this.count(1);
    });
  }

  override readonly buttons = {
    'Start / pause': () => this.#change({ state: this.live.state === running ? paused : running }),
    End: () => this.#change({ state: stopped }),
    'Switch off': () => this.say(stairClimberReports.write('goodbye', {})),
  };

  override hear(hex: string) {
    const is = (command: keyof typeof StairClimberCommand) =>
      hex.startsWith(StairClimberCommand[command].prefix.toLowerCase());
    const aim = (mode: number) => {
      const target = numberOfHex(hex.slice(10, 14), 'little');
      this.#change({ mode, target, ...(this.live.state === stopped && nothingDone) });
    };
    if (is('QUERY_BATTERY')) this.charge(this.#battery);
    if (is('QUERY')) this.#change({});
    if (is('FREE_MODE')) aim(free);
    if (is('TIME_MODE')) aim(countdownOfTime);
    if (is('COUNT_MODE')) aim(countdownOfSteps);
    if (is('PAUSE')) this.#change({ state: paused });
    if (is('STOP')) this.#change({ state: stopped });
    if (is('RESUME')) this.#change({ state: running });
    if (is('END_SYNC_HISTORY')) this.#workouts = [];
    if (is('SYNC_HISTORY')) {
      const last = this.#workouts.length - 1;
      for (const [index, workout] of this.#workouts.entries())
        this.say(stairClimberReports.write('workout', { ...workout, flags: index < last ? 0x20 : 0 }));
    }
    if (is('READ_DEVICE_INFO')) {
      const letters = hexOfBytes(new TextEncoder().encode(productType));
      this.say(`55aa${hexOfNumber(productType.length + 1, 1)}07${letters}00`);
    }
  }

  override count(steps: number) {
    const count = this.live.count + steps;
    this.#change({ count, ...(isAtTarget({ ...this.live, count }) && { state: stopped }) });
  }

  override charge(code: number) {
    this.#battery = code;
    this.say(stairClimberReports.write('battery', { code }));
  }

  override storeWorkout() {
    const moment = Math.floor(this.clock.now() / 1000) - 3600 * (this.#workouts.length + 1);
    this.#workouts.push({ flags: 0, moment, time: 600, count: 540, kcalTenths: 815 });
  }

  #change(changes: Partial<typeof this.live>) {
    const isBeginning = this.live.state === stopped && changes.state === running;
    Object.assign(this.live, isBeginning && nothingDone, changes);
    const { count, target, mode, state } = this.live;
    const numbers = [state === running ? 60 : 0, Math.round(count * 1.5), 0, target];
    const end = numbers.map((number) => hexOfNumber(number, 2, 'little')).join('');
    this.say(`${stairClimberReports.write('live', this.live)}${end}${hexOfNumber(mode, 1)}0000`);
  }
}
