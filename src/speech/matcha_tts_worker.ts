import {
  compileEngine,
  createOfflineTts,
  loadEngine,
  writeWave,
  type OfflineTts,
  type SherpaOnnx,
  type Sound,
} from 'virtual:sherpa-onnx';
import type { VoiceFiles } from './matcha_tts_asset_loader';
import { prepareUtterances } from './matcha_tts_text';

export type Order = { voice: VoiceFiles } | { text: string; speed: number };
/** After a crash nothing works any more until a new worker is started. */
export type Answer = { wave?: ArrayBuffer } | { error: string; hasCrashed: boolean };

const folder = '/voice/';
const models = ['model-steps-3.onnx', 'vocos-16khz-univ.onnx'].map((name) => folder + name);
const [acousticModel, vocoder] = models;
const pauseSeconds = 0.22;

let engine: SherpaOnnx;
let tts: OfflineTts;
/** What the engine printed last: it throws bare numbers, and this line says why. */
let lastWords = '';

self.onmessage = async ({ data }: MessageEvent<{ id: number; order: Order }>) => {
  const { id, order } = data;
  try {
    if ('voice' in order) {
      await start(order.voice);
      postMessage({ id, answer: {} });
    } else {
      const answer = { wave: generate(order) };
      postMessage({ id, answer }, { transfer: [answer.wave] });
    }
  } catch (error) {
    const isOwn = error instanceof Error && !(error instanceof WebAssembly.RuntimeError);
    const answer = {
      error: isOwn ? error.message : `${error}: ${lastWords}`,
      hasCrashed: typeof error === 'object' && !isOwn,
    };
    postMessage({ id, answer });
  }
};

async function start(voice: VoiceFiles) {
  engine = await startEngine();
  for (const [name, file] of Object.entries(voice)) {
    engine.FS.mkdirTree((folder + name).replace(/\/[^/]*$/, ''));
    engine.FS.writeFile(folder + name, new Uint8Array(await file.arrayBuffer()));
  }
  tts = createOfflineTts(engine, {
    offlineTtsModelConfig: {
      offlineTtsMatchaModelConfig: {
        acousticModel,
        vocoder,
        lexicon: `${folder}lexicon.txt`,
        tokens: `${folder}tokens.txt`,
        dataDir: `${folder}espeak-ng-data`,
        noiseScale: 0.667,
        lengthScale: 1,
      },
      numThreads: 2,
      debug: 0,
      provider: 'cpu',
    },
    ruleFsts: ['phone-zh.fst', 'date-zh.fst', 'number-zh.fst'].map((name) => folder + name).join(),
    ruleFars: '',
    maxNumSentences: 2,
    silenceScale: 0.2,
  });
  for (const model of models) engine.FS.unlink(model); // The engine has copied them: that sets 90 MB free.
}

async function startEngine() {
  const program = await compileEngine();
  const print = (line: string) => void (lastWords = line.trim() || lastWords);
  return new Promise<SherpaOnnx>((resolve, reject) => {
    const instantiateWasm = (imports: WebAssembly.Imports, done: (instance: WebAssembly.Instance) => void) => {
      WebAssembly.instantiate(program, imports).then(done, reject); // Fails when the phone is short of memory.
      return {};
    };
    loadEngine({ print, printErr: print, instantiateWasm }).then(resolve, reject);
  });
}

/** Speaks sentence by sentence, so that each stays short, and joins them with short pauses. */
function generate({ text, speed }: { text: string; speed: number }): ArrayBuffer {
  const sentences = prepareUtterances(text);
  if (!sentences.length) throw new Error('empty text');

  const sounds = sentences
    .map((sentence) => tts.generateWithConfig(sentence, { silenceScale: 0.2, speed, sid: 0, numSteps: 5 }))
    .filter((sound) => sound.samples.length > 0 && sound.sampleRate > 0);
  const sampleRate = sounds[0]?.sampleRate;
  if (!sampleRate) throw new Error('empty audio');

  const pause = new Float32Array(Math.round(sampleRate * pauseSeconds));
  const parts = sounds.filter((sound) => sound.sampleRate === sampleRate).flatMap((sound) => [pause, sound.samples]);
  return asWave({ samples: joined(parts.slice(1)), sampleRate });
}

function joined(parts: Float32Array[]) {
  const whole = new Float32Array(parts.reduce((length, part) => length + part.length, 0));
  let end = 0;
  for (const part of parts) {
    whole.set(part, end);
    end += part.length;
  }
  return whole;
}

function asWave(sound: Sound): ArrayBuffer {
  const path = '/line.wav';
  writeWave(path, sound, engine);
  const content = engine.FS.readFile(path).slice().buffer;
  engine.FS.unlink(path);
  return content;
}
