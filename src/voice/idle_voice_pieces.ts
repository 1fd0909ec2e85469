import { logDebug } from '../platform/log';

// What listens for the coach's name and plays what she says. Nothing begins a conversation yet, so these have no start,
// only an end: no microphone is asked for, no keyword model is looked for and no sound is opened.

/** Hears the coach's name. */
export class KwsEngine {
  dispose() {}
}

/** Records what the microphone hears. */
export class KwsAudioCapture {
  stop() {
    logDebug('KWS', 'audio capture stopped');
  }

  dispose() {
    this.stop();
  }
}

/** Answers to the coach's name. */
export class WakeResponseHandler {
  dispose() {}
}

/** Plays speech while it arrives. */
class PcmStreamPlayer {
  readonly sampleRate = 24_000;
  readonly started: boolean = false;

  stop() {}

  dispose() {}
}

/** Plays the coach's lines one after the other. */
export class VoiceTtsPlayer {
  readonly playing: boolean = false;
  /** With the one that plays. */
  readonly queueSize: number = 0;
  readonly #stream = new PcmStreamPlayer();

  constructor(readonly onPlaybackStatus: (status: string, queueSize: number) => void) {}

  dispose() {
    this.#stream.dispose();
  }
}
