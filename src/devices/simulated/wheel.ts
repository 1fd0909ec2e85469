import { wheelCommands, wheelReports } from '../kinds/wheel_controller';
import { SimulatedDevice } from './simulated_device';

/** Tells its count when it changes and when it is asked. */
export class SimulatedWheel extends SimulatedDevice {
  #count = 0;

  constructor() {
    super('wheel');
  }

  override hear(hex: string) {
    if (hex === wheelCommands.setExerciseCount) this.#count = 0;
    if (hex === wheelCommands.query) this.#tell();
  }

  override count(rollOuts: number) {
    for (let done = 0; done < rollOuts; done++) {
      this.#count++;
      this.#tell();
    }
  }

  #tell() {
    this.say(wheelReports.write('count', { count: this.#count }));
  }
}
