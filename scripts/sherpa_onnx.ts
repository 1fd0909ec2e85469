import { readFileSync } from 'node:fs';
import type { Plugin } from 'vite';

/**
 * Offers the speech engine of the package `sherpa-onnx`, which is made for Node alone, to our Web Worker. Without a voice
 * to speak in, the engine stays away: it is large, and partly under GPL-3.
 */
export function sherpaOnnx(hasVoice: boolean): Plugin {
  const name = 'virtual:sherpa-onnx';
  return {
    name: 'sherpa-onnx',
    resolveId: (id) => (id === name ? `\0${name}` : undefined),
    load(id) {
      if (id !== `\0${name}`) return undefined;
      return hasVoice ? engineSource() : noEngine;
    },
    generateBundle() {
      if (!hasVoice) return;
      const source = readFileSync('scripts/sherpa_onnx_licence.txt', 'utf8');
      this.emitFile({ type: 'asset', fileName: 'licences/speech_engine.txt', source });
    },
  };
}

const noEngine = `
export const compileEngine = () => Promise.reject(new Error('built without a speech engine'));
export const loadEngine = compileEngine, createOfflineTts = undefined, writeWave = undefined;`;

const read = (file: string) => readFileSync(`node_modules/sherpa-onnx/${file}`, 'utf8');

/** The WebAssembly stays as it is; only the code that starts it changes. */
function engineSource() {
  let loader = read('sherpa-onnx-wasm-nodejs.js');

  // Another version of the package would otherwise fail only when somebody is to be spoken to.
  const swap = (from: string | RegExp, to: string) => {
    const parts = loader.split(from);
    if (parts.length !== 2) throw new Error(`sherpa-onnx has changed: ${parts.length - 1} times ${from}`);
    loader = parts.join(to);
  };
  swap('globalThis.process?.versions?.node&&globalThis.process?.type!="renderer"', 'false');
  // Node's files are out of reach; without this block the loader keeps to its own, which live in memory.
  swap(
    /if\(!ENVIRONMENT_IS_NODE\)\{throw new Error\("NODERAWFS.*?FS\[_key\]=_wrapNodeError\(NODERAWFS\[_key\]\)\}/s,
    '',
  );
  swap('require("path")', 'paths');
  swap('require("fs")', 'null');
  swap('require("crypto")', 'null');
  // Browsers compile while they download, which takes a wait that the loader was built without.
  swap('wasmExports=createWasm();run();', 'wasmExports=await createWasm();run();');
  swap(/if\(typeof exports==="object".*$/s, '');

  // These two build the engine's structures in its memory. They only export themselves to Node.
  const helpers = ['sherpa-onnx-tts.js', 'sherpa-onnx-wave.js'].map(
    (file) => read(file).split("if (typeof process == 'object'")[0],
  );
  const names = 'export { Module as loadEngine, createOfflineTts, writeWave };';
  return [program, paths, loader, ...helpers, names].join('\n');
}

const program = `
import program from 'sherpa-onnx/sherpa-onnx-wasm-nodejs.wasm?url';
export const compileEngine = () => WebAssembly.compileStreaming(fetch(program));`;

/** As much of Node's `path` as the loader uses for its files in memory. */
const paths = `
const paths = {
  isAbsolute: (path) => path.startsWith('/'),
  normalize(path) {
    const parts = [];
    for (const part of path.split('/')) {
      if (part === '..') parts.pop();
      else if (part && part !== '.') parts.push(part);
    }
    return (path.startsWith('/') ? '/' : '') + parts.join('/') || '.';
  },
  join: (...parts) => paths.normalize(parts.filter(Boolean).join('/')),
  dirname: (path) => path.slice(0, Math.max(1, path.lastIndexOf('/'))),
  basename: (path) => path.slice(path.lastIndexOf('/') + 1),
  resolve: (...parts) => parts.reduce((base, part) => (part.startsWith('/') ? paths.normalize(part) : paths.join(base, part)), '/'),
};
paths.posix = paths;`;
