import { batch, computed, signal } from '@preact/signals';
import type { DeviceModel } from '../../backend/device_model';
import { noReading, type AiLink, type AlgorithmModel, type WeightData } from '../../devices/ai_link';
import type { DevicesStore } from '../../devices/devices_store';
import type { WeighingUploads } from '../../devices/weighing_uploads';
import { weightKG } from '../../devices/weight_kg';
import { translate } from '../../l10n/translate';
import { wait, type Clock } from '../../platform/clock';
import { guarded, logDebug } from '../../platform/log';
import { Newest } from '../../platform/newest';
import { clamp, wholeNumberIn } from '../../platform/numbers';
import type { UserStore } from '../../stores/user_store';
import { showToast } from '../../ui/toast';
import { WeightMessureModel } from './weight_messure_model';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/weight_detail': { in: DeviceModel | undefined };
  }
}

const finalStatus = 255;
const bindAfterMs = 1000;
const patienceMs = 8000;
const bestBmi = 21.6;

/** Someone steps on the scale and learns what they weigh, and of what they consist. */
export class WeightDetailController {
  /** The last final one */
  readonly weightData = signal(noReading);
  /** What belongs to `weightData`; it comes a moment later, or never when age or height aren't known. */
  readonly algorithmModel = signal<AlgorithmModel | undefined>(undefined);
  readonly isFinish = signal(false);

  readonly weightMessureModel = computed(() => {
    const model = this.algorithmModel.value;
    return model && new WeightMessureModel(this.weightData.value, model, this.user.userData.value);
  });

  /** Nobody gets a report who hasn't told how old and how tall they are. */
  readonly isBodyKnown = computed(() => {
    const { age, height } = this.user.userData.value;
    return wholeNumberIn(age) !== undefined && wholeNumberIn(height) !== undefined;
  });

  readonly score = computed(() => {
    const bmi = this.algorithmModel.value?.bmi;
    return bmi ? Math.trunc((Math.min(bmi, bestBmi) / Math.max(bmi, bestBmi)) * 100) : 0;
  });

  /** How much of the way from the first weight to the goal is done, from 0 to 1 */
  readonly weightProgress = computed(() => {
    const initial = this.user.initWeight.value;
    const goal = Number.parseFloat(this.user.userData.value.goalBodyWeight ?? '');
    if (initial < 0 || Number.isNaN(goal) || goal === initial) return 0;
    return clamp((initial - weightKG(this.weightData.value)) / (initial - goal), 0, 1);
  });

  readonly #readings = new Newest();
  readonly #life = new AbortController();
  #cancelTimeout = () => {};

  constructor(
    private readonly link: AiLink,
    private readonly user: Pick<UserStore, 'userId' | 'userData' | 'initWeight'>,
    private readonly weighings: Pick<WeighingUploads, 'upload'>,
    private readonly store: Pick<DevicesStore, 'currentDeviceCategory'>,
    private readonly clock: Clock,
  ) {}

  async onInit() {
    this.store.currentDeviceCategory = '体脂称'; // Spelt so in what is filed under it.
    void this.link.initSdk();
    this.link.initDataChange((_, data) => {
      logDebug(`WeightDetailController dataChange status ${data.status}`);
      if (data.status === finalStatus && !this.#life.signal.aborted) this.#onMessureFinsh(data);
    });
    await wait(this.clock, bindAfterMs, this.#life.signal);
    if (this.#life.signal.aborted) return; // Whoever left within that second must not be measured elsewhere.
    if (await this.link.bindBleService()) this.startMessure();
  }

  onClose() {
    this.#life.abort();
    this.#cancelTimeout();
    void this.link.stopScan();
    void this.link.unBindBleService();
  }

  startMessure = () => {
    if (this.#life.signal.aborted) return;
    this.isFinish.value = false;
    void this.link.startScan();
    this.#cancelTimeout();
    this.#cancelTimeout = this.clock.after(patienceMs, () => {
      this.isFinish.value = true; // With the last result, if there is one.
      void this.link.stopScan();
      showToast(translate('measureFailed'));
    });
  };

  #onMessureFinsh(reading: WeightData) {
    batch(() => {
      this.weightData.value = reading;
      this.algorithmModel.value = undefined; // The last weighing's report would pass for this one's.
      this.isFinish.value = true;
    });
    void this.link.stopScan();
    this.#cancelTimeout();
    // Not after the report: there may be none, and the weight is to be kept all the same.
    const { userId } = this.user;
    if (userId !== null) void this.weighings.upload({ userId, bodyWeight: weightKG(reading), adc: reading.adc });
    void guarded('body composition', () => this.#analyse(reading, this.#readings.begin()));
  }

  async #analyse(reading: WeightData, turn: AbortSignal) {
    const model = await this.#getAlgorithm(reading);
    if (model && !turn.aborted) this.algorithmModel.value = model;
  }

  /** Nothing for people whose age or height isn't known in whole numbers */
  async #getAlgorithm(reading: WeightData) {
    const { userData } = this.user;
    const [age, heightCm] = [wholeNumberIn(userData.value.age), wholeNumberIn(userData.value.height)];
    if (age === undefined || heightCm === undefined) return undefined;
    return this.link.getAlgorithm({
      sex: userData.value.sex === '男' ? 0 : 1,
      age,
      heightCm,
      adc: reading.adc,
      weightKg: weightKG(reading),
    });
  }
}
