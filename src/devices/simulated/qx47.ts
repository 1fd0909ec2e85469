import type { DeviceEnum } from '../../backend/device_model';
import { QX47Command, qx47Reports } from '../kinds/qx47_protocol';
import { SimulatedDevice } from './simulated_device';

/** The six-in-one and its sisters: tell of every movement, and have no workouts of their own. */
export class SimulatedQX47 extends SimulatedDevice {
  #movements = 0;
  #battery = 76;

  constructor(kind: DeviceEnum = 'qx_47') {
    super(kind);
  }

  override readonly buttons = {
    Clear: () => {
      this.#movements = 0;
      this.say(qx47Reports.write('clear', {}));
    },
  };

  override hear(hex: string) {
    if (hex === QX47Command.SEND_REQUEST_DEVICE_MSG.code()) this.charge(this.#battery);
  }

  override count(movements: number) {
    for (let done = 0; done < movements; done++) {
      this.#movements = (this.#movements + 1) % 0x1_0000;
      this.say(qx47Reports.write('count', { movements: this.#movements }));
    }
  }

  override charge(percent: number) {
    this.#battery = percent;
    this.say(qx47Reports.write('battery', { percent }));
  }
}
