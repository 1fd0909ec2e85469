/** On the pages of the single kinds of device */
export const deviceKinds = {
  browserWithoutBluetooth: "This browser can't reach Bluetooth devices. Open the app in Chrome on an Android phone.",
  released: 'Released',
  stateUnknown: 'Unknown',
  freedomMode: 'Free mode',
  timeMode: 'Time countdown',
  countMode: 'Rep countdown',
  repsUnit: 'reps',
  repsPerMinute: '/min',
};
