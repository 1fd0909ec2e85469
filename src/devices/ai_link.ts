import * as z from 'zod/mini';
import type { AiLinkChannel } from '../platform/ai_link_channel';
import { textIn } from '../platform/json_fields';
import { logDebug } from '../platform/log';

/** What a scale says while someone stands on it. `weightKG` and `shownWeight` understand it. */
export interface WeightData {
  /** 255 when the reading is final */
  status: number;
  weightUnit: number;
  /** How many of the digits stand behind the point */
  weightDecimal: number;
  /** Digits without a point; none before the first reading */
  weight: string;
  /** Resistance of the body */
  adc: number;
}

export const noReading: WeightData = { status: 0, weightUnit: 0, weightDecimal: 0, weight: '', adc: 0 };

/** What a body consists of */
export interface AlgorithmModel {
  /** Protein, percent */
  pp: number;
  /** Muscle, percent */
  rom: number;
  /** Water, percent */
  vwc: number;
  /** Basal metabolic rate, kcal */
  bmr: number;
  bodyAge: number;
  /** Grade of visceral fat */
  uvi: number;
  /** Bones, kg */
  bm: number;
  bmi: number;
  /** Fat, percent */
  bfr: number;
}

const dataChange = z.object({
  adc: z.int(),
  algorithmId: z.int(),
  status: z.int(),
  tempNegative: z.int(),
  tempUnit: z.int(),
  timestamp: z.int(),
  weightDecimal: z.int(),
  weightNegative: z.int(),
  weightStatus: z.int(),
  weightUnit: z.int(),
  weight: z.unknown(),
  mac: z.string(),
});
const bindChange = z.object({ isBind: z.boolean() });
const composition = z.object({
  pp: z.number(),
  rom: z.number(),
  vwc: z.number(),
  bm: z.number(),
  bfr: z.number(),
  sfr: z.number(), // Expected, but shown nowhere.
  bmr: z.int(),
  bodyAge: z.int(),
  uvi: z.int(),
});

/** The app's side of the scale's plugin. One page at a time uses it: whoever called `initDataChange` last is told. */
export class AiLink {
  /** Calls that wait for `onBindChange`, the oldest first */
  #waiting: { isBind: boolean; answer: (isBind: boolean) => void }[] = [];

  constructor(private readonly channel: AiLinkChannel) {}

  initSdk = () => this.channel.initSdk();
  startScan = () => this.channel.startScan();
  stopScan = () => this.channel.stopScan();

  /** True when the plugin's service is ready to look for scales */
  bindBleService() {
    const answer = this.#answerTo(true);
    this.channel.bindBleService();
    return answer;
  }

  /** Whether the service is still bound afterwards */
  unBindBleService() {
    const answer = this.#answerTo(false);
    this.channel.unBindBleService();
    return answer;
  }

  initDataChange(onDataChange: (mac: string, data: WeightData) => void, onBindChange?: (isBind: boolean) => void) {
    this.channel.setMethodCallHandler({
      onDataChange: (report) => {
        logDebug('onDataChange');
        const { mac, weight, adc, status, weightDecimal, weightUnit } = dataChange.parse(report);
        onDataChange(mac, { adc, status, weight: textIn(weight), weightDecimal, weightUnit });
      },
      onBindChange: (report) => {
        const { isBind } = bindChange.parse(report);
        this.#settle(isBind);
        onBindChange?.(isBind);
      },
    });
  }

  /** Fails when the SDK answers something else than agreed. */
  async getAlgorithm(body: {
    /** 0 for men, 1 for women */
    sex: number;
    age: number;
    heightCm: number;
    adc: number;
    weightKg: number;
  }): Promise<AlgorithmModel> {
    const { sex, age, heightCm, adc, weightKg } = body;
    const answer = await this.channel.getAlgorithm({
      type: 1,
      sex,
      age,
      weight_kg: weightKg,
      weight_cm: heightCm,
      adc,
    });
    if (!answer) return { pp: 0, rom: 0, vwc: 0, bmr: 0, bodyAge: 0, uvi: 0, bm: 0, bmi: 0, bfr: 0 };
    const { sfr: _, ...model } = composition.parse(answer);
    return { ...model, bmi: weightKg / (heightCm ** 2 / 10_000) };
  }

  #answerTo(isBind: boolean) {
    return new Promise<boolean>((answer) => this.#waiting.push({ isBind, answer }));
  }

  /** Answers the call that wanted this, and all before it, which may have stayed without an answer; else the oldest. */
  #settle(isBind: boolean) {
    const wanted = this.#waiting.findIndex((call) => call.isBind === isBind);
    for (const { answer } of this.#waiting.splice(0, Math.max(0, wanted) + 1)) answer(isBind);
  }
}
