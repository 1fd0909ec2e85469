import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';

/**
 * `arm_raises`: someone follows the first two of the demo lesson's arm raises, 0.7 s late. `two_people`: the left one
 * squats, the right one stands still.
 */
type Clip = 'arm_raises' | 'two_people';

const folder = 'node_modules/.cache/camera';
const startOfPicture = Buffer.from([0xff, 0xd8, 0xff]);

/** Starts Chromium with a camera that shows a part of a clip, over and over from the moment it is opened. */
export function cameraShowing(clip: Clip, { from = 0, seconds = 8 } = {}): string[] {
  const pictures = split(readFileSync(join(import.meta.dirname, `${clip}.mjpeg`)));
  const shown = pictures.slice(Math.round(from * 15), Math.round((from + seconds) * 15));
  // Chromium takes every such file for one of 30 pictures a second; these have 15.
  const file = resolve(folder, `${clip}_${from}_${seconds}.mjpeg`);
  mkdirSync(folder, { recursive: true });
  const unfinished = `${file}.${process.pid}`;
  writeFileSync(unfinished, Buffer.concat(shown.flatMap((picture) => [picture, picture])));
  renameSync(unfinished, file); // A browser beside this one may just be showing the old file.
  return [
    '--use-fake-ui-for-media-stream',
    '--use-fake-device-for-media-stream',
    `--use-file-for-fake-video-capture=${file}`,
  ];
}

function split(clip: Buffer) {
  const pictures: Buffer[] = [];
  for (let start = 0; start >= 0 && start < clip.length;) {
    const next = clip.indexOf(startOfPicture, start + 1);
    pictures.push(clip.subarray(start, next < 0 ? undefined : next));
    start = next;
  }
  return pictures;
}
