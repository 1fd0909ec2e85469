import type { AlgorithmModel, WeightData } from '../../devices/ai_link';
import { weightKG } from '../../devices/weight_kg';
import { translate, translateWithParams, type MessageKey } from '../../l10n/translate';

/** One row of the report */
interface WeightItemData {
  title: string;
  /** Empty where there is nothing to judge */
  judge: string;
  /** With its unit */
  value: string;
}

/** What a person has said of themselves, in their own words */
interface Body {
  sex: string | null;
  age: string | null;
  height: string | null;
}

/** The label of the first band that ends above x. A value on a border belongs to the band above. */
function findT<Label>(thresholds: readonly number[], labels: readonly Label[], x: number): Label {
  if (thresholds.length !== labels.length) throw new Error('Each band needs a label.');
  const band = thresholds.findIndex((threshold) => threshold > x);
  return labels[Math.max(0, band)]!;
}

const judge = (x: number, borders: readonly number[], ...labels: MessageKey[]) =>
  translate(findT([...borders, Infinity], labels, x));

const weightWords = ['judgeThin', 'judgeStandard', 'judgeStout', 'judgeObese'] as const;
const amountWords = ['judgeInsufficient', 'judgeStandard', 'judgeExcellent'] as const;

/** kg of bones, for three classes of body weight */
const menBones = [
  [2.4, 2.6],
  [2.8, 3],
  [3.1, 3.3],
];
const womenBones = [
  [1.7, 1.9],
  [2.1, 2.3],
  [2.4, 2.6],
];

/** kcal a day that a body needs at rest: so much for each kg, and so much besides, by the age up to which it holds */
const restingNeed: { below: number; men: readonly [number, number]; women: readonly [number, number] }[] = [
  { below: 3, men: [60.9, -54], women: [60.9, -51] },
  { below: 10, men: [22.7, 495], women: [22.5, 499] },
  { below: 18, men: [17.5, 651], women: [12.2, 746] },
  { below: 30, men: [15.3, 679], women: [14.7, 496] },
  { below: Infinity, men: [11.6, 879], women: [8.7, 820] },
];

/** What one weighing says about a body, and how good that is */
export class WeightMessureModel {
  constructor(
    private readonly weightData: WeightData,
    private readonly algorithmModel: AlgorithmModel,
    private readonly body: Body,
  ) {}

  get sex() {
    return this.body.sex ?? '男';
  }

  get age() {
    return Number.parseInt(this.body.age ?? '0', 10);
  }

  /** cm */
  get height() {
    return Number(this.body.height ?? '175');
  }

  get #isMan() {
    return this.sex === '男';
  }

  get #weight() {
    return weightKG(this.weightData);
  }

  /** All but the fat, kg */
  get quzhitizhong() {
    return (1 - this.algorithmModel.bfr / 100) * this.#weight;
  }

  /** Fat, kg */
  get zhifangliang() {
    return (this.#weight * this.algorithmModel.bfr) / 100;
  }

  /** Muscles, kg */
  get jirouzhongliang() {
    return (this.#weight * this.algorithmModel.rom) / 100;
  }

  /** The SDK doesn't tell the muscles of the skeleton apart from the others. */
  get gugejizhongliang() {
    return this.jirouzhongliang;
  }

  get shuihanliangKg() {
    return (this.algorithmModel.vwc * this.#weight) / 100;
  }

  /** kg */
  get standardWeight() {
    return (this.height - 80) * (this.#isMan ? 0.7 : 0.6);
  }

  /** How far the weight is from the standard one, as a share of that */
  get feipangdengji() {
    return (this.#weight - this.standardWeight) / this.standardWeight;
  }

  get bmiJudge() {
    return judge(this.algorithmModel.bmi, [18.5, 25, 30], ...weightWords);
  }

  get tizhongJudge() {
    const borders = [18.5, 25, 30].map((bmi) => (this.height * bmi * this.height) / 10_000);
    return judge(this.#weight, borders, ...weightWords);
  }

  get feipangdengjiJudge() {
    const words = ['judgeFarTooLight', 'judgeThin', 'judgeStandard', 'judgeHeavy', 'judgeFarTooHeavy'] as const;
    return judge(this.feipangdengji, [-0.2, -0.1, 0.1, 0.2], ...words);
  }

  get tizhilvJudge() {
    const isYoung = this.age < 30;
    const men = isYoung ? [0.1, 0.21, 0.26] : [0.11, 0.22, 0.27];
    const women = isYoung ? [0.16, 0.24, 0.3] : [0.19, 0.27, 0.3];
    const words = ['judgeRatherLow', 'judgeStandard', 'judgeRatherHigh', 'judgeHigh'] as const;
    return judge(this.algorithmModel.bfr / 100, this.#isMan ? men : women, ...words);
  }

  get jiroulvJudge() {
    return judge(this.algorithmModel.rom / 100, this.#isMan ? [0.4, 0.6] : [0.3, 0.5], ...amountWords);
  }

  get shuifenJudge() {
    return judge(this.algorithmModel.vwc / 100, this.#isMan ? [0.55, 0.65] : [0.45, 0.6], ...amountWords);
  }

  get danbaiJudge() {
    return judge(this.algorithmModel.pp / 100, this.#isMan ? [0.16, 0.18] : [0.14, 0.16], ...amountWords);
  }

  get guliangJudge() {
    // Heavier bodies need more of them.
    const [weights, borders] = this.#isMan ? [[60, 75, Infinity], menBones] : [[45, 75, Infinity], womenBones];
    return judge(this.algorithmModel.bm, findT(weights, borders, this.#weight), ...amountWords);
  }

  get neizhangzhifangJudge() {
    return judge(this.algorithmModel.uvi, [9, 14], 'judgeStandard', 'judgeWatch', 'judgeDanger');
  }

  get jichudaixielvJudge() {
    const need = restingNeed.find(({ below }) => this.age < below) ?? restingNeed[0]!;
    const [perKg, besides] = this.#isMan ? need.men : need.women;
    return judge(this.algorithmModel.bmr, [perKg * this.#weight + besides], 'judgeRatherLow', 'judgeExcellent');
  }

  get output(): WeightItemData[] {
    const { bmi, bfr, rom, uvi, vwc, bmr, bm, pp, bodyAge } = this.algorithmModel;
    const row = (title: MessageKey, value: string, word: string): WeightItemData => ({
      title: translate(title),
      judge: word,
      value,
    });
    const percent = (value: number) => `${value.toFixed(1)}%`;
    const kg = (value: number) => `${value.toFixed(1)}kg`;
    return [
      row('obesityDegree', percent(this.feipangdengji * 100), this.feipangdengjiJudge),
      row('bodyWeight', kg(this.#weight), this.tizhongJudge),
      row('bmi', bmi.toFixed(1), this.bmiJudge),
      row('bodyFatRate', percent(bfr), this.tizhilvJudge),
      row('fatMass', kg(this.zhifangliang), this.tizhilvJudge),
      row('skeletalMuscleRate', percent(rom), this.bmiJudge),
      row('skeletalMuscleMass', kg(this.gugejizhongliang), this.bmiJudge),
      row('muscleRate', percent(rom), this.jiroulvJudge),
      row('muscleMass', kg(this.jirouzhongliang), this.jiroulvJudge),
      row('visceralFat', translateWithParams('visceralFatGrade', { grade: uvi.toFixed(1) }), this.neizhangzhifangJudge),
      row('bodyWater', percent(vwc), this.shuifenJudge),
      row('waterMass', kg(this.shuihanliangKg), this.shuifenJudge),
      row('basalMetabolism', `${bmr.toFixed(1)}kcal`, this.jichudaixielvJudge),
      row('boneMass', kg(bm), this.guliangJudge),
      row('protein', percent(pp), this.danbaiJudge),
      row('leanMass', kg(this.quzhitizhong), ''),
      row('bodyAge', translateWithParams('bodyAgeYears', { age: bodyAge.toFixed(1) }), ''),
    ];
  }
}
