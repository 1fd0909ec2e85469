import type { DeviceEnum } from '../../backend/device_model';
import { FakePeripheral } from '../../platform/fake/radio';
import { kindOf } from '../catalogue';

/** Devices that count down end a workout themselves. Their second mode counts down the time, their third the count. */
export const isAtTarget = ({ mode, target, time, count }: Record<'mode' | 'target' | 'time' | 'count', number>) =>
  (mode === 2 && time >= target) || (mode === 3 && count >= target);

/** A device of one kind with handles for what happens to it. The panel shows those that it has; tests use the same. */
export class SimulatedDevice extends FakePeripheral {
  /** On the device itself: each under what is printed on it */
  readonly buttons: Readonly<Record<string, () => void>> = {};

  constructor(
    readonly kind: DeviceEnum,
    profiles = kindOf(kind).profiles.slice(0, 1),
    /** Tells devices of one kind apart. */
    number = 1,
  ) {
    super(`${kindOf(kind).blueNameTag}-0${number}`, ...profiles);
  }

  /** Someone moves that often. */
  count?(times: number): void;
  /** Someone who weighs that many kilograms steps on. */
  weigh?(kilograms: number): void;
  /** Percent; 255 while it charges */
  charge?(battery: number): void;
  /** Someone has trained while no phone was there. */
  storeWorkout?(): void;
}
