import { beforeEach, expect, test, vi } from 'vitest';
import { WebAudioPlayer } from './audio_player';

const elements: StandInAudio[] = [];

/** Like the browser's own, it tells of what happens to it later. */
class StandInAudio extends EventTarget {
  paused = true;
  error: Error | null = null;
  constructor() {
    super();
    elements.push(this);
  }
  play() {
    this.paused = false;
    queueMicrotask(() => this.dispatchEvent(new Event('play')));
    return new Promise<void>(() => {});
  }
  pause() {
    this.paused = true;
    queueMicrotask(() => this.dispatchEvent(new Event('pause')));
  }
  breakOff() {
    this.error = new Error('no connection');
    this.dispatchEvent(new Event('error'));
  }
  load() {
    this.error = null;
  }
}

let music: WebAudioPlayer;
beforeEach(() => {
  vi.stubGlobal('Audio', StandInAudio);
  music = new WebAudioPlayer();
  music.load('/track.mp3').catch(() => {});
});

test('music that breaks off again before it is heard has failed, though the browser never answers', async () => {
  const element = elements.at(-1)!;
  element.breakOff();
  const start = music.play();
  element.breakOff();
  await expect(start).rejects.toThrow('no connection');
  expect(music.isPlaying.value).toBe(false);
});

test('music that is stopped and at once played again has begun anew', async () => {
  void music.play();
  await Promise.resolve();
  const heard: boolean[] = [];
  music.isPlaying.subscribe((isPlaying) => void heard.push(isPlaying));
  music.stop();
  void music.play();
  await Promise.resolve();
  expect(heard).toEqual([true, false, true]);
});

test('a pause from outside is told from our own and from a lost connection', async () => {
  const element = elements.at(-1)!;
  const after = async (stop: () => void) => {
    music.play().catch(() => {});
    await Promise.resolve();
    stop();
    await Promise.resolve();
    return [music.isPlaying.value, music.isInterrupted];
  };
  expect(await after(() => element.pause())).toEqual([false, true]);
  music.pause(); // Changes nothing: it has stopped already.
  expect(music.isInterrupted).toBe(true);
  expect(await after(() => music.pause())).toEqual([false, false]);
  expect(await after(() => element.breakOff())).toEqual([false, false]);
});
