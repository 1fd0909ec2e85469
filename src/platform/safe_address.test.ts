import { afterEach, expect, test, vi } from 'vitest';
import { encrypted, loadable, safeAddress } from './safe_address';

afterEach(() => void vi.unstubAllGlobals());

test.each([
  ['https://example.com/a b', 'https://example.com/a%20b'],
  ['HTTP://example.com', 'http://example.com/'],
  ['', undefined],
  ['squats.jpg', undefined], // Nothing here to complete it from.
  ['javascript:alert(1)', undefined],
  [' java\nscript:alert(1)', undefined],
  ['data:text/html,<script>alert(1)</script>', undefined],
  ['file:///etc/passwd', undefined],
  ['intent://scan/#Intent;end', undefined],
])('%s opens %s', (address, opened) => {
  expect(safeAddress(address)).toBe(opened);
});

test.each([
  ['http://videos.test/board.mp4', 'https://videos.test/board.mp4'],
  ['HTTP://localhost.evil.test/board.mp4', 'https://localhost.evil.test/board.mp4'],
  ['https://videos.test/board.mp4', 'https://videos.test/board.mp4'],
  ['http://127.0.0.1:4173/media/board.mp4', 'http://127.0.0.1:4173/media/board.mp4'],
])('%s is fetched as %s', (address, fetched) => {
  expect(encrypted(address)).toBe(fetched);
});

test.each([
  ['https:', 'https://videos.test/lesson.mp4'],
  ['http:', 'http://videos.test/lesson.mp4'],
])('an app that came over %s loads %s', (protocol, loaded) => {
  vi.stubGlobal('location', { protocol });
  expect(loadable('http://videos.test/lesson.mp4')).toBe(loaded);
});
