import { hexOfBytes, hexOfNumber, numberOfHex } from '../../platform/bluetooth_text';
import type { Clock } from '../../platform/clock';
import { VOBCommand, vobReports } from '../kinds/vob_protocol';
import { SimulatedDevice } from './simulated_device';

const highestGear = 16;
const productType = 'GUVOB-2';

/** Turns its rope at the gear that it is told or that is set on it, and reports every second. */
export class SimulatedVOB extends SimulatedDevice {
  #battery = 88;
  readonly #status = { gear: 0, seconds: 0, count: 0, speed: 0, target: 0, mode: 1 };

  constructor(clock: Clock) {
    super('vob');
    clock.every(1000, () => {
      const { gear, mode, target, seconds } = this.#status;
      if (gear > 0) {
        this.#status.seconds++;
        if (mode === 2 && seconds + 1 >= target) this.#status.gear = 0;
        this.count(Math.ceil(gear / 4));
      } else this.#tell();
    });
  }

  override readonly buttons = {
    'Gear +': () => this.#turn(this.#status.gear + 1),
    'Gear −': () => this.#turn(this.#status.gear - 1),
  };

  override hear(hex: string) {
    const parameterOf = ({ prefix }: { prefix: string }) =>
      hex.startsWith(prefix.toLowerCase()) ? hex.slice(prefix.length, -2) : undefined;
    const gear = parameterOf(VOBCommand.SWITCH_GEAR);
    const target = parameterOf(VOBCommand.ENTER_COUNTDOWN);
    if (gear) this.#turn(Number.parseInt(gear, 16));
    if (target) Object.assign(this.#status, { mode: 2, target: numberOfHex(target, 'little'), seconds: 0, count: 0 });
    if (parameterOf(VOBCommand.ENTER_FREEDOM) === '') Object.assign(this.#status, { mode: 1, target: 0 });
    if (parameterOf(VOBCommand.RESET) === '') Object.assign(this.#status, { seconds: 0, count: 0 });
    if (parameterOf(VOBCommand.QUERY_BATTERY) === '') this.charge(this.#battery);
    if (parameterOf(VOBCommand.QUERY_MAX_GEAR) === '') this.say(vobReports.write('maxGear', { gear: highestGear }));
    if (parameterOf(VOBCommand.QUERY_DEVICE_INFO) === '') {
      const letters = hexOfBytes(new TextEncoder().encode(productType));
      this.say(`55aa${hexOfNumber(productType.length + 1, 1)}07${letters}00`);
    }
  }

  override count(jumps: number) {
    this.#status.count += jumps;
    this.#tell();
  }

  override charge(percent: number) {
    this.#battery = percent;
    this.say(vobReports.write('battery', { percent }));
  }

  #turn(gear: number) {
    this.#status.gear = Math.min(highestGear, Math.max(0, gear));
    this.#tell();
  }

  #tell() {
    const { gear } = this.#status;
    this.say(vobReports.write('live', { ...this.#status, speed: Math.ceil(gear / 4) * 60 }));
  }
}
