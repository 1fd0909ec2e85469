export const media = {
  addressRefused: 'This page cannot be opened: its address is not a web address.',
  exitFullScreen: 'Exit full screen',
  videoPosition: 'Position in the video',
};
