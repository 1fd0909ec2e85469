import { translate } from '../l10n/translate';

/** What people may tell the training screen to do, and what it answers. */
const acknowledgements = {
  startDetection: 'ackStartDetection',
  pauseDetection: 'ackPauseDetection',
  resumeDetection: 'ackResumeDetection',
  stopDetection: 'ackStopDetection',
  togglePoseSkeleton: 'ackTogglePoseSkeleton',
  showPoseSkeleton: 'ackShowPoseSkeleton',
  hidePoseSkeleton: 'ackHidePoseSkeleton',
  switchCamera: 'ackSwitchCamera',
  toggleMainView: 'ackToggleMainView',
  enterFullscreen: 'ackEnterFullscreen',
  exitFullscreen: 'ackExitFullscreen',
  toggleCoachingAdvice: 'ackToggleCoachingAdvice',
  enableCoachingAdvice: 'ackEnableCoachingAdvice',
  disableCoachingAdvice: 'ackDisableCoachingAdvice',
} as const;

export type PoseVoiceCommand = keyof typeof acknowledgements;

/** Carries a command out and gives what is to be said. */
export type PoseVoiceCommandHandler = (command: PoseVoiceCommand) => Promise<string | undefined>;

export const ackFor = (command: PoseVoiceCommand) => translate(acknowledgements[command]);
