import * as z from 'zod/mini';
import type { Pedometer, PedometerAccess } from '../pedometer';
import { StepDetector } from '../step_detector';
import type { StorageService } from '../storage_service';
import { askForMotion } from './motion';

/** Browsers tell nothing of the phone's own counter. This one counts while the app is in front. */
export class WebPedometer implements Pedometer {
  constructor(private readonly storage: Pick<StorageService, 'get' | 'save'>) {}

  async access(): Promise<PedometerAccess> {
    const { state } = await navigator.permissions.query({ name: 'accelerometer' as PermissionName });
    if (state === 'granted') return (await hasSensor()) ? 'allowed' : 'missing';
    return matchMedia('(pointer: coarse)').matches ? 'refused' : 'missing'; // Sensors stay hidden until allowed.
  }

  async ask() {
    await askForMotion();
    return this.access();
  }

  watch(onCount: (count: number) => void, life: AbortSignal) {
    const detector = new StepDetector();
    let count = this.storage.get('running_step_count', z.int()) ?? 1;
    onCount(count);
    const move = ({ accelerationIncludingGravity: pull, timeStamp }: DeviceMotionEvent) => {
      const steps = detector.add(Math.hypot(pull?.x ?? 0, pull?.y ?? 0, pull?.z ?? 0), timeStamp);
      if (steps === 0) return;
      count += steps;
      void this.storage.save('running_step_count', count);
      onCount(count);
    };
    addEventListener('devicemotion', move, { signal: life });
  }
}

/** A computer without one sends a single event, with nothing in it. */
const hasSensor = () =>
  new Promise<boolean>((resolve) => {
    const read = ({ accelerationIncludingGravity: pull }: DeviceMotionEvent) => resolve(typeof pull?.x === 'number');
    addEventListener('devicemotion', read, { once: true });
  });
