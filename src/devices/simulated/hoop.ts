import { numberOfHex } from '../../platform/bluetooth_text';
import type { Clock } from '../../platform/clock';
import { HoopCommand, hoopReports } from '../kinds/hoop_protocol';
import { SimulatedDevice } from './simulated_device';

const states = { '00': 0, '01': 1, '02': 2 } as const;
const nothingDone = { time: 0, count: 0, interruptCount: 0 };
const [countdownOfTurns, countdownOfTime, free] = [1, 2, 3];

/** Least significant byte first. Unlike a rope it counts down itself, and asks for an answer to each report. */
export class SimulatedHoop extends SimulatedDevice {
  #battery = 64;
  #target = { time: 0, count: 0 };
  #done = { ...nothingDone };
  #state = 2;
  #mode = free;

  constructor(clock: Clock) {
    super('hoop');
    clock.every(1000, () => {
      if (this.#state !== 1) return;
      this.#done.time++;
      this.count(2);
    });
  }

  override readonly buttons = {
    'Start / pause': () => this.#change(this.#state === 1 ? 0 : 1),
    End: () => this.#change(2),
  };

  override hear(hex: string) {
    const parameterOf = ({ prefix }: { prefix: string }) =>
      hex.startsWith(prefix.toLowerCase()) ? hex.slice(prefix.length, -2) : undefined;
    const state = parameterOf(HoopCommand.SEND_REQUEST_SWITCH_STATE);
    const mode = parameterOf(HoopCommand.SEND_REQUEST_SWITCH_MODE);
    const count = parameterOf(HoopCommand.SEND_REQUEST_SET_COUNTS);
    const time = parameterOf(HoopCommand.SEND_REQUEST_SET_TIMES);
    if (state) this.#change(states[state as keyof typeof states]);
    if (mode === '') this.#aim(free, {});
    if (count) this.#aim(countdownOfTurns, { count: numberOfHex(count, 'little') });
    if (time) this.#aim(countdownOfTime, { time: numberOfHex(time, 'little') });
    if (parameterOf(HoopCommand.SEND_REQUEST_SET_PARAMETERS) !== undefined) this.#tellTarget();
    if (parameterOf(HoopCommand.SEND_REQUEST_TRANSIENT_DATA) !== undefined) this.#tell();
  }

  override count(turns: number) {
    this.#done.count += turns;
    this.#tell();
    const left = this.#mode === free ? 1 : this.#mode === countdownOfTime ? this.#left.time : this.#left.count;
    if (this.#state === 1 && left === 0) this.#change(2);
  }

  override charge(percent: number) {
    this.#battery = percent;
    this.#tell();
  }

  #aim(mode: number, { time = 0, count = 0 }) {
    this.#mode = mode;
    this.#target = { time, count };
    if (this.#state === 2) this.#done = { ...nothingDone };
    this.#tellTarget();
    this.#tell();
  }

  #change(state: number) {
    if (this.#state === 2) this.#done = { ...nothingDone };
    this.#state = state;
    this.#tell();
  }

  get #left() {
    const { time, count } = this.#done;
    return { time: Math.max(0, this.#target.time - time), count: Math.max(0, this.#target.count - count) };
  }

  #tellTarget() {
    const { time, count } = this.#target;
    this.say(hoopReports.write('settings', { settingTime: time, settingCount: count }));
  }

  #tell() {
    const { time, count, interruptCount } = this.#done;
    this.say(
      hoopReports.write('live', {
        state: this.#state,
        mode: this.#mode,
        time: this.#mode === countdownOfTime ? this.#left.time : time,
        count: this.#mode === countdownOfTurns ? this.#left.count : count,
        calories: Math.min(count * 50, 0xffff), // As much as fits
        interruptCount,
        speed: 1200,
        maxTurns: count,
        battery: this.#battery,
      }),
    );
  }
}
