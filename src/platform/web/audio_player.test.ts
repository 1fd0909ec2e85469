import { expect, test, vi } from 'vitest';
import { WebAudioPlayer } from './audio_player';

test('music that breaks off again before it is heard has failed, though the browser never answers', async () => {
  const elements: StandInAudio[] = [];
  class StandInAudio extends EventTarget {
    paused = true;
    error: Error | null = null;
    constructor() {
      super();
      elements.push(this);
    }
    play() {
      this.paused = false;
      return new Promise<void>(() => {});
    }
    breakOff() {
      this.error = new Error('no connection');
      this.dispatchEvent(new Event('error'));
    }
    pause() {}
    load() {
      this.error = null;
    }
  }
  vi.stubGlobal('Audio', StandInAudio);
  const music = new WebAudioPlayer();
  music.load('/track.mp3').catch(() => {});
  const element = elements.at(-1)!;
  element.breakOff();
  const start = music.play();
  element.breakOff();
  await expect(start).rejects.toThrow('no connection');
  expect(music.isPlaying.value).toBe(false);
});
