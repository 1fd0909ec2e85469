export const settings = {
  targetStepNumber: 'Target Steps',
  modifyTheName: 'Modify Name',
  setTargetSteps: 'Set target steps',
  disClaimer: 'Disclaimers',
  itsLastestVersion: 'It is already the latest version!',
  enterFeedback: 'Please input feedback content',
  logoutTip: 'Are you sure you want to log out?',
  checkAndRead: 'Please read and check',
  logoutSuccess: 'Logged out successfully',
};
