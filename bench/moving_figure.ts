import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type PoseData, type PoseLandmarkType, poseLandmarkTypes } from '../src/pose/pose_data';
import { mirrorPartner } from '../src/pose/pose_types';

// A person who greets with one hand, raises both arms, squats and does jumping jacks, five times a second. Places are in
// thousandths of the picture.
const [header, ...rows] = readFileSync(join(import.meta.dirname, 'data/moving_figure.csv'), 'utf8')
  .trim()
  .split('\n');
const columns = header!.split(',');
const frames = rows.map((row) => row.split(',').map(Number));
const frameMs = 200;
const imageSize = { width: 960, height: 540 };

export const clipMs = frames.length * frameMs;

export const exercises = [
  { name: 'greeting', startMs: 0, endMs: 6000 },
  { name: 'arm raise', startMs: 6000, endMs: 30_000 },
  { name: 'squat', startMs: 30_000, endMs: 54_000 },
  { name: 'jumping jack', startMs: 54_000, endMs: clipMs },
];

/** The person at a moment of the clip, which repeats itself. `mirrored`: doing it with the other arm and leg. */
export function figureAt(ms: number, times: Pick<PoseData, 'timestamp' | 'videoTimeMs'>, mirrored = false): PoseData {
  const place = (ms % clipMs) / frameMs;
  const before = frames[Math.floor(place)]!;
  const after = frames[Math.ceil(place) % frames.length]!;
  const at = (column: string) => {
    const index = columns.indexOf(column);
    return (before[index]! + (after[index]! - before[index]!) * (place % 1)) / 1000;
  };
  const landmarks = poseLandmarkTypes.map((type) => {
    const joint = nearestJoint(mirrored ? mirrorPartner(type) : type);
    const x = at(`${joint}.x`);
    return {
      type,
      x: (mirrored ? 1 - x : x) * imageSize.width,
      y: at(`${joint}.y`) * imageSize.height,
      z: 0,
      visibility: 0.95,
    };
  });
  return { landmarks, score: 1, imageSize, isMirrored: false, ...times };
}

/** The clip knows no more than twelve joints: faces, hands and feet are put on the next of them. */
function nearestJoint(type: PoseLandmarkType): string {
  if (columns.includes(`${type}.x`)) return type;
  const side = /right/i.test(type) ? 'right' : 'left';
  if (/Pinky|Index$|Thumb/.test(type) && !/Foot/.test(type)) return `${side}Wrist`;
  return /Heel|Foot/.test(type) ? `${side}Ankle` : `${side}Shoulder`;
}
