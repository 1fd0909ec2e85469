/**
 * The plugin around the SDK of the scale's maker, as its native side answers: a method for each call, with the arguments
 * under their names. It finds scales by itself; browsers have nothing like it.
 */
export interface AiLinkChannel {
  /** There is one handler. A new one takes its place. */
  setMethodCallHandler(handler: AiLinkReports): void;
  initSdk(): Promise<string>;
  startScan(): Promise<void>;
  stopScan(): Promise<void>;
  /** Both are answered by `onBindChange`. Unbinding what isn't bound may stay without an answer. */
  bindBleService(): void;
  unBindBleService(): void;
  /** What the SDK works out of a weight and the resistance of a body; nothing if it can't */
  getAlgorithm(call: {
    type: 1;
    /** 0 for men */
    sex: number;
    age: number;
    weight_kg: number;
    /** Body height */
    weight_cm: number;
    adc: number;
  }): Promise<unknown>;
}

/** What the plugin tells by itself. A report that isn't as agreed throws, back to the plugin. */
export interface AiLinkReports {
  onDataChange(report: unknown): void;
  onBindChange(report: unknown): void;
}
