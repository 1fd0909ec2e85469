import type { AiLinkChannel, AiLinkReports } from '../../platform/ai_link_channel';
import type { Clock } from '../../platform/clock';
import { SimulatedDevice } from './simulated_device';

/** What the display shows on its way to the weight */
const steps = [0.4, 0.9, 1];
const stepMs = 400;
const [moving, final] = [1, 255];

/** The scale together with the plugin that alone understands it */
export class SimulatedBodyScale extends SimulatedDevice implements AiLinkChannel {
  /** The address that its readings carry */
  mac = 'C8:47:8C:5C:A1:E0';
  #reports?: AiLinkReports;
  #isBound = false;
  #isScanning = false;
  #leave = () => {};

  constructor(private readonly clock: Clock) {
    super('weight');
  }

  override weigh(kilograms: number) {
    this.#leave();
    let step = 0;
    this.#leave = this.clock.every(stepMs, () => {
      const share = steps[step++];
      if (share) this.read(kilograms * share, moving);
      else {
        this.#leave();
        this.read(kilograms, final);
      }
    });
  }

  /** A single reading in tenths of a kilogram, heard only while the plugin looks for scales */
  read(kilograms: number, status: number) {
    if (!this.isOn || !this.#isBound || !this.#isScanning) return;
    this.#reports?.onDataChange({
      adc: status === final ? 520 : 0,
      algorithmId: 1,
      status,
      tempNegative: 0,
      tempUnit: 0,
      timestamp: Math.trunc(this.clock.now() / 1000),
      weightDecimal: 1,
      weightNegative: 0,
      weightStatus: 0,
      weightUnit: 0,
      weight: Math.round(kilograms * 10),
      mac: this.mac,
    });
  }

  setMethodCallHandler(handler: AiLinkReports) {
    this.#reports = handler;
  }

  initSdk = async () => 'simulated';

  async startScan() {
    this.#isScanning = true;
  }

  async stopScan() {
    this.#isScanning = false;
  }

  bindBleService() {
    this.#changeBinding(true);
  }

  /** Like the phone's own, silent when nothing was bound */
  unBindBleService() {
    if (this.#isBound) this.#changeBinding(false);
  }

  /** By known rules of thumb, so that the figures move as a body's do */
  async getAlgorithm({ sex, age, weight_kg: weight, weight_cm: height }: Parameters<AiLinkChannel['getAlgorithm']>[0]) {
    const isMan = sex === 0;
    const bmi = weight / (height / 100) ** 2;
    const fat = Math.min(60, Math.max(4, 1.2 * bmi + 0.23 * age - (isMan ? 16.2 : 5.4)));
    const lean = 100 - fat;
    return {
      pp: lean * 0.21,
      rom: lean * (isMan ? 0.62 : 0.56),
      vwc: lean * 0.73,
      bm: (weight * lean) / 100 / 18,
      bfr: fat,
      sfr: fat * 0.85,
      bmr: Math.round(10 * weight + 6.25 * height - 5 * age + (isMan ? 5 : -161)),
      bodyAge: Math.round(age + (bmi - 22)),
      uvi: Math.max(1, Math.round(fat / 3.2)),
    };
  }

  #changeBinding(isBind: boolean) {
    this.#isBound = isBind;
    this.clock.after(0, () => this.#reports?.onBindChange({ isBind }));
  }
}
