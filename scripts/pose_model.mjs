// The pose detector loads one file with two networks in it: one finds people, the other their landmarks. Both come in
// the package `@mediapipe/pose`, but in an older form that doesn't say how a picture's colours are scaled.
import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { crc32 } from 'node:zlib';

const source = 'node_modules/@mediapipe/pose';
const target = 'node_modules/.cache/pose';

/**
 * A piece of a FlatBuffer: a number stands in its slot, undefined leaves the slot out, all else is pointed to.
 *
 * @typedef {number | undefined | { table: Part[] } | { list: Part[] } | { count: number; bytes: Buffer } | { at: number }} Part
 */

export function writePoseModel() {
  const assets = readFileSync(`${source}/pose_solution_packed_assets.data`);
  const index = readFileSync(`${source}/pose_solution_packed_assets_loader.js`, 'utf8');
  const place = index.match(/pose_detection\.tflite", "start": (\d+), "end": (\d+)/);
  if (!place) throw new Error(`No pose_detection.tflite in ${source}`);

  const finder = assets.subarray(Number(place[1]), Number(place[2]));
  const landmarks = readFileSync(`${source}/pose_landmark_lite.tflite`);
  const model = zip({
    'pose_detector.tflite': withColourScale(finder, { mean: 127.5, deviation: 127.5 }), // Colours from -1 to 1.
    'pose_landmarks_detector.tflite': withColourScale(landmarks, { mean: 0, deviation: 255 }), // From 0 to 1.
  });

  mkdirSync(target, { recursive: true });
  writeFileSync(`${target}/${process.pid}`, model); // Renamed when whole: a server may be reading the old one.
  renameSync(`${target}/${process.pid}`, `${target}/pose_lite.task`);
}

/**
 * Puts a new head before a network's file. It repeats the old one's references, which only ever point forward, and adds
 * the scale.
 *
 * @param {Buffer} network
 * @param {{ mean: number; deviation: number }} scale
 */
function withColourScale(network, { mean, deviation }) {
  const headSize = 16_384;
  const root = network.readUInt32LE(0);
  const slots = root - network.readInt32LE(root);
  const slotCount = (network.readUInt16LE(slots) - 4) / 2;

  /** @param {number} slot */
  const follow = (slot) => slot + network.readUInt32LE(slot);
  /** @param {number} field */
  const old = (field) => {
    const offset = field < slotCount ? network.readUInt16LE(slots + 4 + 2 * field) : 0;
    return offset ? follow(root + offset) : undefined;
  };
  /** @param {number | undefined} position */
  const kept = (position) => (position === undefined ? undefined : { at: headSize + position });
  /** @param {number | undefined} list */
  const items = (list) =>
    list === undefined
      ? []
      : Array.from({ length: network.readUInt32LE(list) }, (_, i) => kept(follow(list + 4 + 4 * i)));

  const buffers = items(old(4));
  const scaleData = flatBuffer('M001', colourScale(mean, deviation), 512);
  const named = { table: [text('TFLITE_METADATA'), buffers.length] };
  const model = {
    table: [
      3, // The format's version.
      kept(old(1)),
      kept(old(2)),
      kept(old(3)),
      { list: [...buffers, { table: [{ count: scaleData.length, bytes: scaleData }] }] },
      kept(old(5)),
      { list: [...items(old(6)), named] },
      kept(old(7)),
    ],
  };
  return Buffer.concat([flatBuffer('TFL3', model, headSize), network]);
}

/**
 * @param {number} mean
 * @param {number} deviation
 * @returns {Part}
 */
function colourScale(mean, deviation) {
  const normalisation = { table: [float(mean), float(deviation)] };
  const unit = { table: [1, normalisation] }; // 1 says which kind of unit follows.
  const picture = { table: [text('image'), undefined, undefined, undefined, { list: [unit] }] };
  const network = { table: [undefined, undefined, { list: [picture] }] };
  return { table: [undefined, undefined, undefined, { list: [network] }] };
}

/** @param {string} value */
const text = (value) => ({ count: value.length, bytes: Buffer.from(value) });

/** @param {number} value */
function float(value) {
  const bytes = Buffer.alloc(4);
  bytes.writeFloatLE(value);
  return { count: 1, bytes };
}

/**
 * Lays a FlatBuffer out front to back: each piece comes behind the one that points to it.
 *
 * @param {string} identifier
 * @param {Part} root
 * @param {number} size
 */
function flatBuffer(identifier, root, size) {
  const out = Buffer.alloc(size);
  out.write(identifier, 4, 'latin1');
  let end = 8;

  /** @param {number} length */
  const take = (length) => {
    const start = Math.ceil(end / 4) * 4;
    end = start + length;
    if (end > size) throw new Error(`${identifier} needs more than ${size} bytes`);
    return start;
  };

  /** @param {number} slot @param {Part} part */
  const fill = (slot, part) => {
    if (part === undefined) return;
    out.writeUInt32LE(typeof part === 'number' ? part : place(part) - slot, slot);
  };

  /** @param {Exclude<Part, number | undefined>} part @returns {number} */
  const place = (part) => {
    if ('at' in part) return part.at;
    if ('bytes' in part) {
      end = Math.ceil((end + 4) / 16) * 16 - 4; // The bytes themselves begin at a multiple of 16.
      const start = take(4 + part.bytes.length + 1);
      out.writeUInt32LE(part.count, start);
      part.bytes.copy(out, start + 4);
      return start;
    }
    if ('list' in part) {
      const start = take(4 + 4 * part.list.length);
      out.writeUInt32LE(part.list.length, start);
      part.list.forEach((item, i) => fill(start + 4 + 4 * i, item));
      return start;
    }
    const { table } = part;
    const slots = take(4 + 2 * table.length);
    const start = take(4 + 4 * table.length);
    out.writeUInt16LE(4 + 2 * table.length, slots);
    out.writeUInt16LE(4 + 4 * table.length, slots + 2);
    out.writeInt32LE(start - slots, start);
    table.forEach((field, i) => {
      if (field !== undefined) out.writeUInt16LE(4 + 4 * i, slots + 4 + 2 * i);
      fill(start + 4 + 4 * i, field);
    });
    return start;
  };

  fill(0, root);
  return out;
}

/**
 * An archive without compression whose files begin at multiples of 64: the detector reads them where they lie.
 *
 * @param {Record<string, Buffer>} files
 */
function zip(files) {
  /** @type {Buffer[]} */
  const content = [];
  /** @type {Buffer[]} */
  const directory = [];
  let position = 0;
  for (const [name, data] of Object.entries(files)) {
    const facts = Buffer.alloc(26); // The same in both places, but for the padding at the end.
    facts.writeUInt16LE(20, 0);
    facts.writeUInt16LE(0x21, 8); // 1 January 1980
    facts.writeUInt32LE(crc32(data), 10);
    facts.writeUInt32LE(data.length, 14);
    facts.writeUInt32LE(data.length, 18);
    facts.writeUInt16LE(name.length, 22);

    const entry = Buffer.alloc(14);
    entry.writeUInt32LE(position, 10);
    directory.push(Buffer.from('PK\x01\x02\x14\x00', 'latin1'), Buffer.from(facts), entry, Buffer.from(name));

    const padding = Buffer.alloc(4 + ((64 - ((position + 34 + name.length) % 64)) % 64));
    padding.writeUInt16LE(0xd935, 0);
    padding.writeUInt16LE(padding.length - 4, 2);
    facts.writeUInt16LE(padding.length, 24);
    content.push(Buffer.from('PK\x03\x04', 'latin1'), facts, Buffer.from(name), padding, data);
    position += 30 + name.length + padding.length + data.length;
  }
  const index = Buffer.concat(directory);
  const end = Buffer.alloc(22);
  end.write('PK\x05\x06', 'latin1');
  end.writeUInt16LE(Object.keys(files).length, 8);
  end.writeUInt16LE(Object.keys(files).length, 10);
  end.writeUInt32LE(index.length, 12);
  end.writeUInt32LE(position, 16);
  return Buffer.concat([...content, index, end]);
}
