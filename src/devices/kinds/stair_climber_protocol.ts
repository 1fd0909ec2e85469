import { numberOfHex } from '../../platform/bluetooth_text';
import { balanced, commands, reports } from '../frames';

export const StairClimberCommand = commands(balanced, {
  SET_TIME: 'AA55060100',
  SET_BODY: 'AA55051200',
  QUERY_BATTERY: 'AA55020200',
  QUERY: 'AA55021000',
  READ_DEVICE_INFO: 'AA55020400',
  FREE_MODE: 'AA550403010000',
  TIME_MODE: 'AA55040302',
  COUNT_MODE: 'AA55040303',
  PAUSE: 'AA55020304',
  /** Also starts a workout */
  RESUME: 'AA55020305',
  STOP: 'AA55020306',
  SYNC_HISTORY: 'AA55020307',
  END_SYNC_HISTORY: 'AA55040308',
});

export const stairClimberReports = reports('little', {
  live: ['55AA..04', { state: [4], time: [5, 2], count: [7, 2] }],
  battery: ['55AA0202', { code: [4] }],
  goodbye: ['55AA03FF', {}],
  /** One that the machine did alone. The moment is in seconds since 1970, the calories are in tenths. */
  workout: ['55AA..05', { flags: [4], moment: [5, 4], time: [9, 2], count: [11, 2], kcalTenths: [15, 2] }],
  /** The product type as letters; `bytes` tells how many they and the command are. */
  deviceInfo: ['55AA..07', { bytes: [2] }],
});

/** What else a live report tells, as far as it goes */
export function readLiveEnd(hex: string) {
  const read = (at: number, bytes: number) =>
    hex.length < (at + bytes) * 2 ? undefined : numberOfHex(hex.slice(at * 2, (at + bytes) * 2), 'little');
  return {
    /** Steps a minute */
    speed: read(9, 2),
    kcalTenths: read(11, 2),
    /** Seconds or steps, whichever the mode counts down */
    target: read(15, 2),
    mode: read(17, 1),
  };
}
