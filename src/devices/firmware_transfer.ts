import { signal } from '@preact/signals';
import { hexOfBytes, hexOfNumber } from '../platform/bluetooth_text';
import type { Clock } from '../platform/clock';
import type { BaseDeiviceController } from './base_deivice_controller';
import { blockBytes } from './firmware_file';
import { firmwareService } from './firmware_offers';

const pauseMs = 15;
const { serviceTag, identifyCharacterTag, blockCharacterTag } = firmwareService;

/** Sends a device its new firmware, block by block. There is no queue for them: other commands would hold them up. */
export class FirmwareTransfer {
  /** How much of it is out, from 0 to 1 */
  readonly progress = signal(0);
  #stop = () => {};

  constructor(
    private readonly device: Pick<BaseDeiviceController, 'writeBleValue'>,
    private readonly clock: Clock,
    private readonly image: Uint8Array,
  ) {}

  /** The first block tells what it is. The device answers with the number of the one that it wants. */
  announce() {
    this.device.writeBleValue(serviceTag, identifyCharacterTag, this.#block(0));
  }

  /** Goes on there, also in the middle of it. */
  sendFrom(first: number) {
    const count = this.image.length / blockBytes;
    if (first >= count) return;
    this.stop();
    this.progress.value = first / count;
    let next = first;
    this.#stop = this.clock.every(pauseMs, () => {
      this.device.writeBleValue(serviceTag, blockCharacterTag, hexOfNumber(next, 2, 'little') + this.#block(next));
      next++;
      if (next === count) this.stop();
      this.progress.value = next / count;
    });
  }

  stop() {
    this.#stop();
  }

  #block(number: number) {
    return hexOfBytes(this.image.subarray(number * blockBytes, (number + 1) * blockBytes));
  }
}
