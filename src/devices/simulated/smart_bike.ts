import { hexOfBytes } from '../../platform/bluetooth_text';
import type { Clock } from '../../platform/clock';
import { bikeFrame, SmartBikeProtocol, smartBikeReports } from '../kinds/smart_bike_protocol';
import { SimulatedBikePortal } from './bike_portal';
import { SimulatedDevice } from './simulated_device';

type Question = keyof typeof SmartBikeProtocol;
const metresASecond = 7;
const texts = { '06': 'BEL', '07': 'ZRN', '08': 'V2', '09': '1.5 ', '0A': '2026' };

/** Speaks only when asked, and puts what belongs together into one message. */
export class SimulatedSmartBike extends SimulatedDevice {
  #battery = 92;
  /** 0 none, 1 known, 2 joined. Without one it opens a network of its own. */
  wifi = 2;
  readonly portal;
  override readonly buttons;
  #isRidden = false;
  #ride = { rawLevel: 4, seconds: 0, distanceMeters: 0 };

  constructor(clock: Clock) {
    super('smart_bike');
    this.portal = new SimulatedBikePortal(this, clock);
    this.buttons = {
      'Ride / rest': () => (this.#isRidden = !this.#isRidden),
      'Begin anew': () => Object.assign(this.#ride, { seconds: 0, distanceMeters: 0 }),
      'Level +': () => this.#ride.rawLevel++,
      ...this.portal.buttons,
    };
    clock.every(1000, () => {
      if (!this.#isRidden) return;
      this.#ride.seconds++;
      this.count(metresASecond);
    });
  }

  override hear(hex: string) {
    const question = (Object.keys(SmartBikeProtocol) as Question[]).find(
      (one) => SmartBikeProtocol[one] === hex.toUpperCase(),
    );
    if (question) this.#answers[question]();
  }

  /** Metres */
  override count(metres: number) {
    this.#ride.distanceMeters += metres;
  }

  /** 0 just before it switches off, 254 when it is full */
  override charge(code: number) {
    this.#battery = code;
    this.#tell(smartBikeReports.write('battery', { code }));
  }

  readonly #answers: Record<Question, () => void> = {
    queryBattery: () => this.charge(this.#battery),
    queryDeviceInfo: () =>
      this.#tell(...Object.entries(texts).map(([code, text]) => code + hexOfBytes(new TextEncoder().encode(text)))),
    queryMac: () => this.#tell('0B7E0A558C47C8'),
    queryWifi: () => this.#tell(smartBikeReports.write('wifi', { state: this.wifi })),
    queryRealdata: () => this.#tell(smartBikeReports.write('realdata', this.#realdata)),
    clearWifiProvision: () => {
      this.wifi = 0;
      this.#answers.queryWifi();
    },
  };

  get #realdata() {
    const speed = this.#isRidden ? metresASecond * 3.6 : 0;
    return {
      ...this.#ride,
      speedTenths: Math.round(speed * 10),
      powerTenths: Math.round(speed * 50),
      kcalTenths: Math.round(this.#ride.distanceMeters / 3),
    };
  }

  #tell(...bodies: string[]) {
    this.say(bodies.map((body) => bikeFrame('55AA', body)).join(''));
  }
}
