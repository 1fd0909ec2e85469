import { balanced, commands, reports } from '../frames';

export const HoopCommand = commands(balanced, {
  SEND_REQUEST_SWITCH_STATE: 'AA550001',
  SEND_REQUEST_SWITCH_MODE: 'AA550101',
  SEND_REQUEST_SET_COUNTS: 'AA550202',
  SEND_REQUEST_SET_TIMES: 'AA550302',
  SEND_REQUEST_SET_SEX: 'AA550404',
  // These bring their checksum along and get another byte, which hoops know and expect.
  SEND_REQUEST_SET_PARAMETERS: 'AA55080104F4',
  SEND_REQUEST_TRANSIENT_DATA: 'AA55080105F3',
  SEND_RESPONSE_PERSONAL_DATA: 'AA55090102F5',
  SEND_RESPONSE_TOTAL_CALORIES: 'AA55090103F4',
  SEND_RESPONSE_SET_PARAMETERS: 'AA55090104F3',
  SEND_RESPONSE_TRANSIENT_DATA: 'AA55090105F2',
});

export const hoopReports = reports('little', {
  greeting: ['55AA01', {}],
  personal: ['55AA02', {}],
  calories: ['55AA03', {}],
  settings: ['55AA04', { settingTime: [3, 2], settingCount: [5, 2] }],
  live: [
    '55AA05',
    {
      state: [4],
      mode: [5],
      /** Seconds and turns, each what is left where the mode counts it down */
      time: [6, 2],
      count: [8, 2],
      /** Thousandths of a kcal */
      calories: [10, 2],
      interruptCount: [12],
      /** mm a second */
      speed: [13, 2],
      maxTurns: [15, 2],
      battery: [17],
    },
  ],
});
