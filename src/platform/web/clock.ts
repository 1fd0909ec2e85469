import type { Clock } from '../clock';

const longestFrameMs = 100;

export const webClock: Clock = {
  now: () => Date.now(),
  after(milliseconds, run) {
    const timer = setTimeout(run, milliseconds);
    return () => clearTimeout(timer);
  },
  every(milliseconds, run) {
    const timer = setInterval(run, milliseconds);
    return () => clearInterval(timer);
  },
  nextFrame: () =>
    new Promise((resolve) => {
      // The frame callback comes before the drawing; the task after it comes behind.
      requestAnimationFrame(() => setTimeout(resolve));
      setTimeout(resolve, longestFrameMs);
    }),
};
