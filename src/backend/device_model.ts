import * as z from 'zod/mini';
import { orNull } from './or_null';

/** The kinds of smart device in the order of the catalogue, under the names that stored records carry. */
const deviceEnums = [
  'weight', // body-fat scale
  'wheel', // ab roller
  'rope', // jump rope
  'cimor', // lollipop jump rope
  'll_rope', // Reuleaux jump rope
  'hoop', // hula hoop
  'vob', // rope-skipping machine
  'fasciagun', // fascia gun
  'qx_47', // six-in-one ab machine
  'qz', // ab crunch machine
  'gapo', // fitness slide board
  'nekua', // supine rowing machine
  'mvr39', // vibration machine
  'qx_48', // follow-motion ab machine
  'horizontalbar', // pull-up bar
  'ktd_28', // swing machine
  'rz36', // waist-slimming machine
  'smart_bike',
  'stair_climber',
] as const;
export type DeviceEnum = (typeof deviceEnums)[number];

export const blueDeviceStates = [
  'DISCONNECTED',
  'CONNECTING',
  'SCANNING_FOR_RECONNECTION',
  'CONNECTED',
  'SERVICE_DISCOVERING',
  'SERVICE_DISCOVERED',
  'RELEASED',
] as const;
export type BlueDeviceState = (typeof blueDeviceStates)[number];

/** What this phone knows of a device: its kind, and the last connection */
const localDeviceState = z.object({
  localName: z.string(),
  icon: z.string(),
  /** Devices of the kind advertise a name with this in it. */
  blueNameTag: z.string(),
  deviceEnum: z.enum(deviceEnums),
  /** The Bluetooth plugin's own id of the device */
  id: z.string(),
  state: z.enum(blueDeviceStates),
});
export type LocalDeviceState = z.infer<typeof localDeviceState>;

/** A kind of device in the catalogue, with the one that the account has bound. Stored as it stands. */
export const deviceModel = z.object({
  deviceName: z.string(),
  /** Tells which of the backend's rows belongs to this record */
  deviceCategory: z.string(),
  id: z.int(),
  address: z.string(),
  isBind: z.boolean(),
  mcuVersion: orNull(z.string()),
  moduleType: orNull(z.string()),
  moduleVersion: orNull(z.string()),
  productType: orNull(z.string()),
  localDeviceState,
});
export type DeviceModel = z.infer<typeof deviceModel>;

/** A record of the catalogue to which nothing is bound */
export function newDeviceModel(
  kind: Pick<LocalDeviceState, 'localName' | 'icon' | 'blueNameTag' | 'deviceEnum'>,
): DeviceModel {
  const { localName, icon, blueNameTag, deviceEnum } = kind; // It may hold more, which isn't stored.
  return {
    deviceName: localName,
    deviceCategory: localName,
    id: -1,
    address: '',
    isBind: false,
    mcuVersion: '',
    moduleType: '',
    moduleVersion: '',
    productType: '',
    localDeviceState: { localName, icon, blueNameTag, deviceEnum, id: '', state: 'DISCONNECTED' },
  };
}
