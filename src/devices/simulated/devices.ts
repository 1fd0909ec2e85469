import type { DeviceEnum } from '../../backend/device_model';
import type { Clock } from '../../platform/clock';
import { SimulatedHoop } from './hoop';
import { SimulatedKTB28 } from './ktb28';
import { SimulatedRope } from './rope';
import { SimulatedDevice } from './simulated_device';

/** Can be found and connected, and then says nothing. */
const mute = (kind: DeviceEnum) => () => new SimulatedDevice(kind);

/** One of each kind that speaks Bluetooth as we know it; the scale has a plugin of its own. */
const simulate: Record<Exclude<DeviceEnum, 'weight'>, (clock: Clock) => SimulatedDevice> = {
  wheel: mute('wheel'),
  rope: (clock) => new SimulatedRope(clock),
  cimor: (clock) => new SimulatedRope(clock, 'cimor'),
  ll_rope: mute('ll_rope'),
  hoop: (clock) => new SimulatedHoop(clock),
  vob: mute('vob'),
  fasciagun: mute('fasciagun'),
  qx_47: mute('qx_47'),
  qz: mute('qz'),
  gapo: mute('gapo'),
  nekua: mute('nekua'),
  mvr39: mute('mvr39'),
  qx_48: mute('qx_48'),
  horizontalbar: mute('horizontalbar'),
  ktd_28: (clock) => new SimulatedKTB28(clock),
  rz36: mute('rz36'),
  smart_bike: mute('smart_bike'),
  stair_climber: mute('stair_climber'),
};

export const simulatedDevices = (clock: Clock) => Object.values(simulate).map((make) => make(clock));
