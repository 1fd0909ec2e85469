import { numberOfHex } from '../../platform/bluetooth_text';
import type { Clock } from '../../platform/clock';
import { kindOf } from '../catalogue';
import { HorizontalbarCommand, aa55Reports, f55fReports } from '../kinds/horizontalbar_protocol';
import { isAtTarget, SimulatedDevice } from './simulated_device';

const [newer, older] = kindOf('horizontalbar').profiles;
const is = (hex: string, command: keyof typeof HorizontalbarCommand) =>
  hex.startsWith(HorizontalbarCommand[command].prefix.toLowerCase());

const [stopped, running, paused] = [0, 1, 2];

/** The newer pull-up bar. Least significant byte first; a reset also starts it, and choosing a mode ends that. */
export class SimulatedHorizontalbar extends SimulatedDevice {
  #battery = 90;
  status = { state: stopped, time: 0, count: 0, target: 0, mode: 1 };

  constructor(clock: Clock) {
    super('horizontalbar', [newer!]);
    clock.every(1000, () => {
      if (this.status.state === running) this.#change({ time: this.status.time + 1 });
    });
  }

  override readonly buttons = {
    'Start / pause': () => this.#change({ state: this.status.state === running ? paused : running }),
    End: () => this.#change({ state: stopped }),
  };

  override hear(hex: string) {
    if (is(hex, 'QUERY_BATTERY')) this.charge(this.#battery);
    if (is(hex, 'SEND_REQUEST_RESET')) this.#change({ state: running, time: 0, count: 0 });
    if (is(hex, 'SEND_REQUEST_SWITCH_STATE_PAUSE')) this.#change({ state: paused });
    if (is(hex, 'SEND_REQUEST_SWITCH_STATE_RESUME')) this.#change({ state: running });
    if (is(hex, 'SEND_REQUEST_SWITCH_STATE_STOP')) this.#change({ state: stopped });
    if (is(hex, 'SEND_REQUEST_SWITCH_MODE')) {
      const target = numberOfHex(hex.slice(10, 14), 'little');
      this.#change({ state: stopped, time: 0, count: 0, mode: numberOfHex(hex.slice(8, 10)), target });
    }
  }

  override count(times: number) {
    this.#change({ count: this.status.count + times });
  }

  override charge(percent: number) {
    this.#battery = percent;
    this.say(aa55Reports.write('battery', { percent }));
  }

  #change(changes: Partial<typeof this.status>) {
    const isBeginning = this.status.state === stopped && changes.state === running;
    Object.assign(this.status, isBeginning && { time: 0, count: 0 }, changes);
    this.say(aa55Reports.write('status', this.status));
    if (this.status.state === running && isAtTarget(this.status)) this.#change({ state: stopped });
  }
}

/** The older one. Most significant byte first; it has no pause, and counts a limited time down. */
export class SimulatedOlderHorizontalbar extends SimulatedDevice {
  #limit = 0;
  #seconds = 0;
  #count = 0;
  #isOn = false;

  constructor(clock: Clock) {
    super('horizontalbar', [older!], 2);
    clock.every(1000, () => {
      if (!this.#isOn) return;
      this.#seconds++;
      this.#tellTime();
      if (this.#seconds === this.#limit) this.#turn(2);
    });
  }

  override readonly buttons = {
    'Start / end': () => this.#turn(this.#isOn ? 2 : 1),
    'Switch off': () => this.say(f55fReports.write('switchedOff', {})),
  };

  override hear(hex: string) {
    if (is(hex, 'RESET')) this.#turn(0);
    if (is(hex, 'EXERCISE_WRITE')) this.#turn(numberOfHex(hex.slice(12, 14)));
    if (is(hex, 'SWITCH_MODE_WRITE')) {
      this.#limit = numberOfHex(hex.slice(12, 14)) * 30;
      this.#seconds = 0;
      this.#tellTime();
    }
  }

  override count(times: number) {
    this.#count += times;
    this.say(f55fReports.write('count', { count: this.#count }));
  }

  override charge(percent: number) {
    this.say(f55fReports.write('battery', { percent }));
  }

  #turn(state: number) {
    this.#isOn = state === 1;
    if (this.#isOn) this.#count = this.#seconds = 0;
    this.say(f55fReports.write('exercise', { state }));
  }

  #tellTime() {
    if (this.#limit) this.say(f55fReports.write('timeLeft', { seconds: this.#limit - this.#seconds }));
    else this.say(f55fReports.write('time', { seconds: this.#seconds }));
  }
}
