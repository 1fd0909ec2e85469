import { commands, reports, summed } from '../frames';

export const QX47Command = commands(summed, {
  SEND_REQUEST_DEVICE_MSG: 'f55f06040100',
  SEND_REQUEST_SET_TIME: 'f55f060104',
  SEND_REQUEST_SYNC_START: 'f55f06030107',
});

export const qx47Reports = reports('big', {
  /** There and back are two. */
  count: ['F55F070102', { movements: [5, 2] }],
  battery: ['F55F070301', { percent: [5] }],
  /** Someone has cleared the count on the machine. */
  clear: ['F55F070201', {}],
});
