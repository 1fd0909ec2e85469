import { hexOfNumber } from '../../platform/bluetooth_text';
import { balanced, reports } from '../frames';

/** Other than in the families of the counting devices, the length is told and only the body is summed up. */
export const bikeFrame = (header: 'AA55' | '55AA', body: string) =>
  (header + hexOfNumber(body.length / 2, 1) + balanced(body)).toUpperCase();

/** All that the app has to say */
export const SmartBikeProtocol = {
  queryBattery: bikeFrame('AA55', '0200'),
  queryDeviceInfo: bikeFrame('AA55', '0400'),
  queryRealdata: bikeFrame('AA55', '1002'),
  queryMac: bikeFrame('AA55', '1003'),
  queryWifi: bikeFrame('AA55', '1004'),
  clearWifiProvision: bikeFrame('AA55', '1200'),
};

/** The bodies of all frames in a message, as upper-case hex. One that is cut short ends the search. */
export function parseNotify(message: string) {
  const hex = message.replaceAll(/\s/g, '').toUpperCase();
  const bodies: string[] = [];
  for (let at = 0; at + 6 <= hex.length;) {
    const bytes = hex.startsWith('55AA', at) && Number.parseInt(hex.slice(at + 4, at + 6), 16);
    if (!bytes) {
      at += 2;
      continue;
    }
    const [start, end] = [at + 6, at + 6 + bytes * 2];
    if (end > hex.length) break;
    bodies.push(hex.slice(start, end));
    at = end + 2; // The last one may lack its checksum.
  }
  return bodies;
}

/** Read from a body, whose first byte says what it is */
export const smartBikeReports = reports('little', {
  battery: ['02', { code: [1] }],
  realdata: [
    '04',
    {
      rawLevel: [3],
      seconds: [5, 2],
      /** Tenths of km/h, kcal and watts */
      speedTenths: [7, 2],
      kcalTenths: [9, 2],
      powerTenths: [11, 2],
      distanceMeters: [13, 4],
    },
  ],
  softwareVersion: ['09', {}],
  mac: ['0B', {}],
  wifi: ['0C', { state: [1] }],
});
export type SmartBikeRealdata = Extract<ReturnType<typeof smartBikeReports.read>, { kind: 'realdata' }>;

/** Least significant byte first; nothing when it isn't whole. */
export const macFromHighFirstHex = (hex: string) =>
  hex.length < 12 ? '' : hex.slice(0, 12).match(/../g)!.reverse().join(':');
