/** On the pages that add a device */
export const deviceBinding = {
  stepSearch: 'Search',
  stepChoose: 'Choose',
  stepDone: 'Done',
  deviceWithoutAddress: "This device has no address and can't be bound",
  devicesMatching: 'Devices found: @count',
  tapOnScale: 'Keep tapping the scale with your foot, and keep the screen on',
  scaleFound:
    'Found a scale! If it shows the same number as this page, tap “Confirm binding”. If not, tap “Search again”.',
  searchScaleAgain: 'Search again',
  confirmBinding: 'Confirm binding',
  scaleUnreadable: 'The app can’t read this scale yet',
};
