import type { DeviceEnum } from '../../backend/device_model';
import type { Clock } from '../../platform/clock';
import { SimulatedFasciaGun } from './fascia_gun';
import { SimulatedHoop } from './hoop';
import { SimulatedHorizontalbar, SimulatedOlderHorizontalbar } from './horizontalbar';
import { SimulatedKTB28 } from './ktb28';
import { SimulatedLLRope } from './ll_rope';
import { SimulatedMVR39 } from './mvr39';
import { SimulatedQX47 } from './qx47';
import { SimulatedRope } from './rope';
import type { SimulatedDevice } from './simulated_device';
import { SimulatedSmartBike } from './smart_bike';
import { SimulatedStairClimber } from './stair_climber';
import { SimulatedVOB } from './vob';
import { SimulatedWheel } from './wheel';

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
  mvr39: (clock) => new SimulatedMVR39(clock),
  qx_48: () => new SimulatedQX47('qx_48'),
  horizontalbar: (clock) => new SimulatedHorizontalbar(clock),
  ktd_28: (clock) => new SimulatedKTB28(clock),
  rz36: () => new SimulatedQX47('rz36'),
  smart_bike: (clock) => new SimulatedSmartBike(clock),
  stair_climber: (clock) => new SimulatedStairClimber(clock),
};

export const simulatedDevices = (clock: Clock) => [
  ...Object.values(simulate).map((make) => make(clock)),
  new SimulatedOlderHorizontalbar(clock),
];
