let speaker: AudioContext | undefined;

/** Browsers let nothing sound before the first tap. */
export function openSound() {
  speaker ??= new AudioContext();
  void speaker.resume();
}

interface Tone {
  /** Hertz; the tone slides from one to the other. */
  from: number;
  to?: number;
  seconds?: number;
  type?: OscillatorType;
  volume?: number;
  /** Seconds from now */
  delay?: number;
}

function tone({ from, to = from, seconds = 0.12, type = 'triangle', volume = 0.16, delay = 0 }: Tone) {
  if (!speaker) return;
  const start = speaker.currentTime + delay;
  const [source, loudness] = [speaker.createOscillator(), speaker.createGain()];
  source.type = type;
  source.frequency.setValueAtTime(from, start);
  source.frequency.exponentialRampToValueAtTime(to, start + seconds);
  loudness.gain.setValueAtTime(volume, start);
  loudness.gain.exponentialRampToValueAtTime(0.001, start + seconds);
  source.connect(loudness).connect(speaker.destination);
  source.start(start);
  source.stop(start + seconds);
}

const tune = (...notes: number[]) => notes.forEach((from, index) => tone({ from, delay: index * 0.09, seconds: 0.22 }));

const scale = [523, 587, 659, 784, 880, 1047, 1175, 1319];

export const sounds = {
  tick: () => tone({ from: 660, seconds: 0.08 }),
  begin: () => tone({ from: 1040, seconds: 0.3 }),
  /** Higher with each success in a row */
  ring: (inARow = 0) => tone({ from: scale[Math.min(inARow, scale.length - 1)]!, seconds: 0.18 }),
  bounce: () => tone({ from: 300, to: 520, seconds: 0.1, volume: 0.1 }),
  thud: () => tone({ from: 190, to: 60, seconds: 0.2, type: 'square', volume: 0.12 }),
  whoosh: () => tone({ from: 240, to: 700, seconds: 0.09, type: 'sawtooth', volume: 0.03 }),
  lose: () => tone({ from: 420, to: 110, seconds: 0.45, type: 'sawtooth', volume: 0.09 }),
  win: () => tune(523, 659, 784, 1047),
  end: () => tune(523, 440, 349, 262),
};
