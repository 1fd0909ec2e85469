/** Made out of the package `sherpa-onnx` by `scripts/sherpa_onnx.ts`. */
declare module 'virtual:sherpa-onnx' {
  /** The engine's program with its memory and its own small file system. */
  export interface SherpaOnnx {
    FS: {
      mkdirTree(path: string): void;
      writeFile(path: string, content: Uint8Array): void;
      readFile(path: string): Uint8Array<ArrayBuffer>;
      unlink(path: string): void;
    };
  }
  export interface Sound {
    samples: Float32Array;
    sampleRate: number;
  }
  export interface OfflineTts {
    generateWithConfig(
      text: string,
      options: { silenceScale: number; speed: number; sid: number; numSteps: number },
    ): Sound;
  }
  /** Fails in a build without the engine. */
  export function compileEngine(): Promise<WebAssembly.Module>;
  export function loadEngine(options: {
    print(line: string): void;
    printErr(line: string): void;
    instantiateWasm(imports: WebAssembly.Imports, done: (instance: WebAssembly.Instance) => void): object;
  }): Promise<SherpaOnnx>;
  export function createOfflineTts(engine: SherpaOnnx, config: object): OfflineTts;
  export function writeWave(path: string, sound: Sound, engine: SherpaOnnx): void;
}
