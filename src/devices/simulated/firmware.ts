import { hexOfNumber } from '../../platform/bluetooth_text';
import { kindOf, type Profile } from '../catalogue';
import { firmwareService } from '../firmware_offers';
import type { SimulatedDevice } from './simulated_device';

const { serviceTag, identifyCharacterTag, blockCharacterTag } = firmwareService;
const newest = '0203'; // Version 3.2, least significant byte first
const older = '0003';

/** The services of a device whose firmware can be replaced */
export const withFirmware = (kind: SimulatedDevice['kind']): Profile[] => [
  kindOf(kind).profiles[0]!,
  { serviceTag, writeCharacterTag: blockCharacterTag, notifyCharacterTag: identifyCharacterTag },
];

/** The part of a device that takes new firmware. It notices a gap, and when no more comes. */
export class SimulatedFirmware {
  #version = newest;
  #blocks = 0;
  #waitsForMore = () => {};

  constructor(
    private readonly device: SimulatedDevice,
    private readonly after: (milliseconds: number, run: () => void) => () => void,
  ) {}

  readonly buttons = {
    'Older firmware': () => {
      this.#version = older;
      this.#tellVersion();
    },
  };

  /** True when it was meant for this part. */
  hear(hex: string, characteristic: string) {
    if (characteristic === blockCharacterTag) this.#takeBlock(hex);
    else if (characteristic !== identifyCharacterTag) return false;
    else if (hex === '00') this.#tellVersion();
    else {
      this.#blocks = 0;
      this.#askForBlock();
    }
    return true;
  }

  #takeBlock(hex: string) {
    this.#waitsForMore();
    if (hex.slice(0, 4) !== hexOfNumber(this.#blocks, 2, 'little')) return this.#askForBlock();
    this.#blocks++;
    this.#waitsForMore = this.after(2000, () => {
      this.#version = newest;
      this.device.say('eeee', identifyCharacterTag);
    });
  }

  #askForBlock() {
    this.device.say(hexOfNumber(this.#blocks, 2, 'little'), identifyCharacterTag);
  }

  #tellVersion() {
    this.device.say(`${this.#version}0000000000000000`, identifyCharacterTag);
  }
}
