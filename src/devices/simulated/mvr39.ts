import { numberOfHex } from '../../platform/bluetooth_text';
import type { Clock } from '../../platform/clock';
import { MVR39Command, mvr39Reports } from '../kinds/mvr39_controller';
import { SimulatedDevice } from './simulated_device';

const [off, standby, working] = [0x11, 0x10, 0x01];
const wholeRun = 600;

/** Says every second how it stands, and counts down while it vibrates. Begins switched off. */
export class SimulatedMVR39 extends SimulatedDevice {
  status = { state: off, mode: 0, speed: 3, fault: 0 };
  #seconds = wholeRun;

  constructor(clock: Clock) {
    super('mvr39');
    clock.every(1000, () => {
      if (this.status.state === working) {
        this.#tellTime((this.#seconds || wholeRun) - 1);
        if (this.#seconds === 0) this.status.state = standby;
      }
      this.#change({});
    });
  }

  override readonly buttons = {
    Power: () => this.#change({ state: this.status.state === off ? standby : off }),
    'Start / stop': () => this.#change({ state: this.status.state === working ? standby : working }),
  };

  override hear(hex: string) {
    const is = ({ prefix }: { prefix: string }) => hex.startsWith(prefix.toLowerCase());
    const parameter = numberOfHex(hex.slice(12, 14));
    if (is(MVR39Command.SWITCH_STATE)) this.#change({ state: parameter || standby });
    if (is(MVR39Command.SWITCH_MODE)) this.#change({ mode: parameter });
    if (is(MVR39Command.SEMD_GEAR)) this.#change({ speed: parameter });
    if (is(MVR39Command.SEND_TIME)) this.#tellTime(numberOfHex(hex.slice(10, 12)) * 60);
  }

  #change(changes: Partial<typeof this.status>) {
    Object.assign(this.status, changes);
    this.say(mvr39Reports.write('status', this.status));
  }

  #tellTime(seconds: number) {
    this.#seconds = seconds;
    this.say(mvr39Reports.write('time', { minutes: Math.floor(seconds / 60), seconds: seconds % 60 }));
  }
}
