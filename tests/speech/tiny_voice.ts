import { floats, input, integers, model, node, output, types } from './onnx';

/**
 * A voice of 23 kB for the real engine. It has the same files, inputs, outputs and metadata as a real one, but hums one
 * tone for each sound of a word: `(8 * sounds - 1) * 256` samples for a sentence at normal speed, marks counted too.
 */
export function tinyVoice(): Record<string, Buffer> {
  const version = [1, 0x48, 1, 0];
  return {
    'model-steps-3.onnx': acousticModel,
    'vocos-16khz-univ.onnx': vocoder,
    'tokens.txt': lines(['_ 0', '^ 1', '$ 2', '  3', ...sounds.map((sound, index) => `${sound} ${index + 4}`)]),
    'lexicon.txt': lines(Object.entries(words).map((entry) => entry.join(' '))),
    'number-zh.fst': rules({ 1: '一', 2: '二', 3: '三' }),
    'date-zh.fst': rules({}),
    'phone-zh.fst': rules({}),
    // The engine opens these whatever it is to say. Nearly empty ones will do while every word is in the lexicon.
    'espeak-ng-data/phondata': Buffer.from([...version, 0x22, 0x56, 0, 0, ...Array<number>(64).fill(0)]),
    'espeak-ng-data/phonindex': Buffer.from([...version, 0, 0, 0, 0]),
    'espeak-ng-data/phontab': Buffer.alloc(4),
    'espeak-ng-data/intonations': Buffer.alloc(64),
    'espeak-ng-data/en_dict': Buffer.from('-'),
    'espeak-ng-data/lang/gmw/en-US': Buffer.from('-'),
  };
}

const words: Record<string, string> = {
  你: 'ni3',
  好: 'hao3',
  开: 'kai1',
  始: 'shi3',
  深: 'shen1',
  蹲: 'dun1',
  一: 'yi1',
  二: 'er4',
  三: 'san1',
  保: 'bao3',
  持: 'chi2',
  good: 'ɡ ʊ d',
  job: 'ʤ ɑ b',
};
const sounds = [...new Set([',', '.', '!', '?', ';', ...Object.values(words).join(' ').split(' ')])];
const lines = (texts: string[]) => Buffer.from(`${texts.join('\n')}\n`);

const framesPerSound = 8;
const firstTone = 16; // Of 513 between 0 and 8 kHz.

/** Holds each sound for eight frames, fewer when speaking faster. */
const acousticModel = model(
  'tiny-matcha',
  [
    input('x', types.int64, ['N', 'L']),
    input('x_length', types.int64, ['N']),
    input('noise_scale', types.float, [1]),
    input('length_scale', types.float, [1]),
    floats('frames', framesPerSound),
    floats('zero', 0),
    integers('one', [1]),
    integers('axis2', [2]),
    integers('row', [1, 1, -1]),
    integers('wide', [1, 80, 1]),
    node('Cast', ['x'], 'sounds', { to: types.float }),
    node('Unsqueeze', ['sounds', 'axis2'], 'column'),
    node('Mul', ['length_scale', 'frames'], 'exactly'),
    node('Round', ['exactly'], 'rounded'),
    node('Cast', ['rounded'], 'repeats', { to: types.int64 }),
    node('Concat', ['one', 'one', 'repeats'], 'tiles', { axis: 0 }),
    node('Tile', ['column', 'tiles'], 'held'),
    node('Reshape', ['held', 'row'], 'flat'),
    node('Mul', ['noise_scale', 'zero'], 'silence'),
    node('Add', ['flat', 'silence'], 'line'),
    node('Expand', ['line', 'wide'], 'mel'),
    output('mel', types.float, ['N', 80, 'F']),
  ],
  {
    model_type: 'matcha-tts',
    version: 1,
    sample_rate: 16000,
    n_speakers: 1,
    use_eos_bos: 1,
    pad_id: 0,
    voice: 'zh en-us',
    language: 'chinese English',
    num_ode_steps: 3,
  },
);

/** Turns the number of a sound into one tone. */
const vocoder = model(
  'tiny-vocos',
  [
    input('mels', types.float, ['N', 80, 'F']),
    floats('f0', 0),
    floats('f1', 1),
    floats('tones', 513),
    floats('first', firstTone),
    floats('loudness', 120),
    floats('quarter', Math.PI / 2),
    integers('i0', [0]),
    integers('i1', [1]),
    integers('i2', 2),
    integers('column', [1, 513, 1]),
    node('Range', ['f0', 'tones', 'f1'], 'all'),
    node('Reshape', ['all', 'column'], 'tone'),
    node('Slice', ['mels', 'i0', 'i1', 'i1'], 'sound'),
    node('Add', ['sound', 'first'], 'wanted'),
    node('Sub', ['tone', 'wanted'], 'difference'),
    node('Abs', ['difference'], 'distance'),
    node('Sub', ['f1', 'distance'], 'nearness'),
    node('Relu', ['nearness'], 'hit'),
    node('Mul', ['hit', 'loudness'], 'mag'),
    node('Shape', ['mels'], 'shape'),
    node('Gather', ['shape', 'i2'], 'frameCount', { axis: 0 }),
    node('Cast', ['frameCount'], 'frames', { to: types.float }),
    node('Range', ['f0', 'frames', 'f1'], 'time'),
    node('Mul', ['tone', 'time'], 'turns'),
    node('Mul', ['turns', 'quarter'], 'phase'),
    node('Cos', ['phase'], 'x'),
    node('Sin', ['phase'], 'y'),
    ...['mag', 'x', 'y'].map((name) => output(name, types.float, ['N', 513, 'F'])),
  ],
  {
    model_type: 'vocos',
    sample_rate: 16000,
    n_fft: 1024,
    hop_length: 256,
    win_length: 1024,
    window_type: 'hann',
    center: 1,
    pad_mode: 'reflect',
    normalized: 0,
  },
);

/** A rewriting rule in OpenFst's binary form: every byte passes unchanged but for the digits given. */
function rules(spoken: Record<string, string>): Buffer {
  type Arc = [from: number, to: number, next: number];
  const states: Arc[][] = [[]];
  for (let byte = 1; byte < 256; byte++) if (!spoken[String.fromCharCode(byte)]) states[0]!.push([byte, byte, 0]);
  for (const [digit, word] of Object.entries(spoken)) {
    const target = [...Buffer.from(word)];
    target.forEach((byte, index) => {
      const isLast = index === target.length - 1;
      const state = index === 0 ? states[0]! : states.at(-1)!;
      state.push([index === 0 ? digit.charCodeAt(0) : 0, byte, isLast ? 0 : states.length]);
      if (!isLast) states.push([]);
    });
  }

  const parts: Buffer[] = [];
  const int32 = (...values: number[]) => parts.push(Buffer.from(Int32Array.from(values).buffer));
  const int64 = (...values: number[]) => parts.push(Buffer.from(BigInt64Array.from(values, BigInt).buffer));
  const float = (value: number) => parts.push(Buffer.from(Float32Array.of(value).buffer));
  const text = (value: string) => {
    int32(value.length);
    parts.push(Buffer.from(value));
  };
  int32(2125659606);
  text('vector');
  text('standard');
  int32(2, 0);
  int64(3, 0, states.length, states.flat().length);
  states.forEach((arcs, state) => {
    float(state === 0 ? 0 : Infinity);
    int64(arcs.length);
    for (const [from, to, next] of arcs) {
      int32(from, to);
      float(0);
      int32(next);
    }
  });
  return Buffer.concat(parts);
}
