import { bytesOfHex } from '../../platform/bluetooth_text';
import type { Clock } from '../../platform/clock';
import { customMode } from '../kinds/fascia_gun_controller';
import { FasciaGunCommand, fasciaGunReports } from '../kinds/fascia_gun_protocol';
import { SimulatedDevice } from './simulated_device';

/** Reports every second, and at once what it is told. */
export class SimulatedFasciaGun extends SimulatedDevice {
  readonly status = { state: 0, seconds: 0, gear: 3, mode: customMode, minutes: 10, battery: 71, heat: 0 };

  constructor(clock: Clock) {
    super('fasciagun');
    clock.every(1000, () => {
      const { state, mode, seconds } = this.status;
      if (state === 0) return this.#change({});
      const isOver = mode === customMode && seconds <= 1;
      const isNextGear = mode !== customMode && seconds % 20 === 19;
      this.#change({
        state: isOver ? 0 : 1,
        seconds: seconds + (mode === customMode ? -1 : 1),
        ...(isNextGear && { gear: (this.status.gear % 8) + 1 }),
      });
    });
  }

  override readonly buttons = { 'On / off': () => this.#vibrate(1 - this.status.state) };

  override hear(hex: string) {
    const is = ({ prefix }: { prefix: string }) => hex.startsWith(prefix, 2);
    const [first = 0, second = 0] = bytesOfHex(hex.slice(8, -4));
    if (is(FasciaGunCommand.CONNECTION_STATE)) this.#vibrate(first);
    if (is(FasciaGunCommand.Gear)) this.#change({ gear: first });
    if (is(FasciaGunCommand.ENABLE_HOTCOMPRESS)) this.#change({ heat: first });
    if (is(FasciaGunCommand.SWITCH_MODE)) {
      this.#change({ mode: first, minutes: second, seconds: first === customMode ? second * 60 : 0 });
    }
  }

  override charge(battery: number) {
    this.#change({ battery });
  }

  #vibrate(state: number) {
    const { minutes } = this.status;
    this.#change({ state, mode: customMode, seconds: minutes * 60 });
  }

  #change(changes: Partial<typeof this.status>) {
    Object.assign(this.status, changes);
    this.say(fasciaGunReports.write('status', this.status));
  }
}
