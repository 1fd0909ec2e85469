import { bytesOfHex, hexOfNumber } from '../../platform/bluetooth_text';
import { commands, reports } from '../frames';

/** Between two marks, with a byte that all others cancel out */
const enclosed = (body: string) =>
  `46${body}${hexOfNumber(
    bytesOfHex(body).reduce((all, byte) => all ^ byte, 0),
    1,
  )}47`;

export const FasciaGunCommand = commands(enclosed, {
  CONNECTION_STATE: '020001',
  Gear: '030001',
  SWITCH_MODE: '040002',
  ENABLE_HOTCOMPRESS: '050001',
});

/** The gun says nothing else, so nobody looks how it begins. */
export const fasciaGunReports = reports('little', {
  status: [
    '',
    {
      /** 1 while it vibrates */
      state: [4],
      seconds: [5, 2],
      gear: [7],
      mode: [10],
      minutes: [11],
      battery: [12],
      /** 1 while the head is heated */
      heat: [14],
    },
  ],
});
