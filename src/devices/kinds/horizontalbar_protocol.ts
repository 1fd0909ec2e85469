import { balanced, commands, reports, summed } from '../frames';

/** Of both generations: the older one speaks the first language below, the newer one the second. */
export const HorizontalbarCommand = {
  ...commands(summed, {
    SWITCH_MODE_WRITE: 'F55F06040200',
    RESET: 'F55F0605020001',
    EXERCISE_WRITE: 'F55F06100200',
  }),
  ...commands(balanced, {
    /** The newer bar wants this in the older one's words. */
    QUERY_BATTERY: 'F55F06020200',
    SEND_REQUEST_SET_TIME: 'AA55060100',
    SEND_REQUEST_SWITCH_MODE: 'AA550403',
    SEND_REQUEST_SWITCH_STATE_PAUSE: 'AA55020304',
    SEND_REQUEST_SWITCH_STATE_RESUME: 'AA55020305',
    SEND_REQUEST_SWITCH_STATE_STOP: 'AA55020306',
    SEND_REQUEST_SYNC_START: 'AA55020307',
    /** Also starts a workout */
    SEND_REQUEST_RESET: 'AA55021101',
  }),
};

export const f55fReports = reports('big', {
  time: ['F55F0701', { seconds: [5, 2] }],
  timeLeft: ['F55F0702', { seconds: [5, 2] }],
  count: ['F55F0703', { count: [5, 2] }],
  exercise: ['F55F07100200', { state: [5, 2] }],
  battery: ['F55F0707', { percent: [5, 2] }],
  switchedOff: ['F55F0706', {}],
});

export const aa55Reports = reports('little', {
  battery: ['55AA0202', { percent: [4] }],
  status: [
    '55AA1104',
    {
      state: [4],
      time: [5, 2],
      count: [7, 2],
      /** Seconds or pull-ups, whichever the mode counts down */
      target: [15, 2],
      mode: [17],
    },
  ],
});
