import type { Page } from '@playwright/test';

/** Tells what has become of the music that was played last: it isn't part of the page. What is gone, no key can play again. */
export async function watchMusic(page: Page) {
  await page.addInitScript(() => {
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = function () {
      if (this instanceof HTMLAudioElement) Object.assign(window, { music: this });
      return play.call(this);
    };
  });
  return () =>
    page.evaluate(() => {
      const { music } = window as unknown as { music: HTMLAudioElement };
      if (music.readyState === 0) return 'gone';
      return music.paused || music.volume === 0 ? 'silent' : 'playing';
    });
}
