import type { DeviceEnum } from '../../backend/device_model';
import type { Clock } from '../../platform/clock';
import { SimulatedFasciaGun } from './fascia_gun';
import { SimulatedHoop } from './hoop';
import { SimulatedHorizontalbar, SimulatedOlderHorizontalbar } from './horizontalbar';
import { SimulatedKTB28 } from './ktb28';
import { SimulatedLLRope } from './ll_rope';
import { SimulatedQX47 } from './qx47';
import { SimulatedRope } from './rope';
import { SimulatedDevice } from './simulated_device';
import { SimulatedVOB } from './vob';
import { SimulatedWheel } from './wheel';

/** Can be found and connected, and then says nothing. */
const mute = (kind: DeviceEnum) => () => new SimulatedDevice(kind);

/** One of each kind that speaks Bluetooth as we know it; the scale has a plugin of its own. */
const simulate: Record<Exclude<DeviceEnum, 'weight'>, (clock: Clock) => SimulatedDevice> = {
  wheel: () => new SimulatedWheel(),
  rope: (clock) => new SimulatedRope(clock),
  cimor: (clock) => new SimulatedRope(clock, 'cimor'),
  ll_rope: (clock) => new SimulatedLLRope(clock),
  hoop: (clock) => new SimulatedHoop(clock),
  vob: (clock) => new SimulatedVOB(clock),
  fasciagun: (clock) => new SimulatedFasciaGun(clock),
  qx_47: () => new SimulatedQX47(),
  qz: () => new SimulatedQX47('qz'),
  gapo: () => new SimulatedQX47('gapo'),
  nekua: () => new SimulatedQX47('nekua'),
  mvr39: mute('mvr39'),
  qx_48: () => new SimulatedQX47('qx_48'),
  horizontalbar: (clock) => new SimulatedHorizontalbar(clock),
  ktd_28: (clock) => new SimulatedKTB28(clock),
  rz36: () => new SimulatedQX47('rz36'),
  smart_bike: mute('smart_bike'),
  stair_climber: mute('stair_climber'),
};

export const simulatedDevices = (clock: Clock) => [
  ...Object.values(simulate).map((make) => make(clock)),
  new SimulatedOlderHorizontalbar(clock),
];
