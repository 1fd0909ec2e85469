import type { CoachingSpeechBackend, SpeechListener, SpeechOutcome } from './coaching_speech_backend';

/** Speaks each line until a test ends it. */
export class StandInEngine implements CoachingSpeechBackend {
  readonly spoken: string[] = [];
  isSilent = false;
  /** Takes so long to start that nobody hears anything. */
  isStarting = false;
  #end: (outcome: SpeechOutcome) => void = () => {};

  ensureReady = async () => !this.isSilent;
  speakFile = async (path: string, listener: SpeechListener) =>
    path === 'gone.wav' ? 'notPlayed' : this.speak(path, listener);
  synthesizeToFile = async (text: string) => new Blob([`RIFF....WAVE${text}`.padEnd(600)]);

  async speak(text: string, listener: SpeechListener): Promise<SpeechOutcome> {
    if (this.isSilent) return 'notPlayed';
    if (this.isStarting)
      return new Promise((resolve) => listener.life!.addEventListener('abort', () => resolve('cutOff')));
    this.spoken.push(text);
    const token = await listener.onPlaybackStart?.();
    const outcome = await new Promise<SpeechOutcome>((resolve) => {
      this.#end = resolve;
      if (listener.life!.aborted) resolve('cutOff');
      listener.life!.addEventListener('abort', () => resolve('cutOff'));
    });
    await listener.onSpeakComplete?.(token);
    return outcome;
  }

  async end() {
    await settled();
    this.#end('played');
    await settled();
  }
}

const settled = () => new Promise((resolve) => setImmediate(resolve));
