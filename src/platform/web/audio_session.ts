import type { AudioSession } from '../audio_session';

/** A young standard: where it is missing, the browser itself arranges our sound with that of other apps. */
const { audioSession } = navigator as { audioSession?: { type: 'auto' | 'ambient' | 'transient' } };

const setType = async (type: 'auto' | 'ambient' | 'transient') => {
  if (audioSession) audioSession.type = type;
};

export const webAudioSession: AudioSession = {
  ensurePlaybackOnSpeaker: ({ softForVideoMix }) => setType(softForVideoMix ? 'ambient' : 'transient'),
  release: () => setType('auto'),
};
