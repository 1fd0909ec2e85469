import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type PoseData, type PoseLandmarkType, poseLandmarkTypes } from '../src/pose/pose_data';
import { mirrorPartner } from '../src/pose/pose_types';

// What the app's own detector found in films of drawn people. Each film repeats itself. Places are in thousandths of the
// picture, and left out where the detector wasn't sure.
interface Film {
  perSecond: number;
  imageSize: PoseData['imageSize'];
  pictures: number[][];
}

const [header, ...lines] = readFileSync(join(import.meta.dirname, 'data/films.csv'), 'utf8')
  .trim()
  .split('\n');
const columns = header!.split(',').slice(4);
const films = new Map<string, Film>();
let film: Film;
for (const line of lines) {
  const title = line.match(/^([a-z].*),(\d+),(\d+),(\d+)$/);
  if (title) {
    const imageSize = { width: Number(title[3]), height: Number(title[4]) };
    films.set(title[1]!, (film = { perSecond: Number(title[2]), imageSize, pictures: [] }));
  } else film!.pictures.push(line.split(',').map((cell) => (cell ? Number(cell) / 1000 : NaN)));
}

export const exercises = [...films.keys()].flatMap((name) => name.split('coach: ')[1] ?? []);

/** When the film of an exercise shows a position to hold, in milliseconds. */
const positions = {
  'arm raise': 1700,
  squat: 1300,
  'jumping jack': 500,
  lunge: 1500,
  'side bend': 2400,
  'slow stretch': 4200,
  'side kick': 1000,
  'warrior pose': 0,
};
/** Made of the films above: people stand for two seconds, go into the position and stay there for minutes. */
export const holds = Object.entries(positions).map(([exercise, positionMs]) => {
  for (const [name, { perSecond, imageSize, pictures }] of [...films]) {
    if (name.replace('coach: ', '').split(',')[0] !== exercise) continue;
    const position = (positionMs / 1000) * perSecond;
    const standing = films.get(name.replace(exercise, 'squat'))!.pictures[0]!;
    const held = Array.from({ length: 200 * perSecond }, (_, index) => pictures[position + (index % 2)]!);
    const shown = [...Array.from({ length: 2 * perSecond }, () => standing), ...pictures.slice(0, position), ...held];
    films.set(name.replace(exercise, `held ${exercise}`), { perSecond, imageSize, pictures: shown });
  }
  return `held ${exercise}`;
});

export const isFilmed = (name: string) => films.has(name);

export const coachAt = (exercise: string, videoTimeMs: number): PoseData => ({
  ...personAt(`coach: ${exercise}`, videoTimeMs),
  timestamp: videoTimeMs,
  videoTimeMs,
});

/** `mirrored`: doing it with the other arm and leg. */
export function personAt(name: string, ms: number, mirrored = false): Omit<PoseData, 'timestamp'> {
  const { perSecond, imageSize, pictures } = films.get(name)!;
  const place = (ms * perSecond) / 1000 + 100 * pictures.length; // Late people begin before the film does.
  const before = pictures[Math.floor(place) % pictures.length]!;
  const after = pictures[Math.ceil(place) % pictures.length]!;
  const landmarks = poseLandmarkTypes.map((type) => {
    const column = columns.indexOf(`${nearestJoint(mirrored ? mirrorPartner(type) : type)}.x`);
    const at = (index: number) => before[index]! + (after[index]! - before[index]!) * (place % 1);
    const [x, y] = [at(column), at(column + 1)];
    if (Number.isNaN(x)) return { type, x: 0, y: 0, z: 0, visibility: 0 };
    return { type, x: (mirrored ? 1 - x : x) * imageSize.width, y: y * imageSize.height, z: 0, visibility: 0.95 };
  });
  return { landmarks, score: 1, imageSize, isMirrored: false };
}

/** The films know no more than twelve joints: faces, hands and feet are put on the next of them. */
function nearestJoint(type: PoseLandmarkType): string {
  if (columns.includes(`${type}.x`)) return type;
  const side = /right/i.test(type) ? 'right' : 'left';
  if (/Pinky|Index$|Thumb/.test(type) && !/Foot/.test(type)) return `${side}Wrist`;
  return /Heel|Foot/.test(type) ? `${side}Ankle` : `${side}Shoulder`;
}
