import { balanced, commands, reports } from '../frames';

export const VOBCommand = commands(balanced, {
  QUERY_BATTERY: 'AA55020200',
  QUERY_MAX_GEAR: 'AA55020401',
  QUERY_DEVICE_INFO: 'AA55020400',
  RESET: 'AA55021101',
  ENTER_FREEDOM: 'AA550403010000',
  ENTER_COUNTDOWN: 'AA55040302',
  SWITCH_GEAR: 'AA55030201',
});

export const vobReports = reports('little', {
  maxGear: ['55AA020B', { gear: [4] }],
  live: [
    '55AA0D04',
    {
      gear: [4],
      seconds: [5, 2],
      count: [7, 2],
      /** Jumps a minute */
      speed: [9, 2],
      /** Seconds that the machine counts down */
      target: [13, 2],
      /** 1 free, 2 timed */
      mode: [15],
    },
  ],
  battery: ['55AA0202', { percent: [4] }],
  /** The product type as letters; `bytes` tells how many they and the command are. */
  deviceInfo: ['55AA..07', { bytes: [2] }],
});
