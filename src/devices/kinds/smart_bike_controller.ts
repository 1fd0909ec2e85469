import { computed, signal } from '@preact/signals';
import { formatVideoMs } from '../../l10n/ko_date_time_util';
import { translate } from '../../l10n/translate';
import { isBleMac, isBleUuid, lettersOfHex } from '../../platform/bluetooth_text';
import { wait, within } from '../../platform/clock';
import { Newest } from '../../platform/newest';
import { showToast } from '../../ui/toast';
import { BaseDeiviceController } from '../base_deivice_controller';
import type { BlueConnectMsg, BlueValueChangeMsg } from '../ble_plugin';
import { smartBike } from '../catalogue';
import { batteryStr, shortLabel, type WifiProvisionStatus } from '../device_texts';
import { WorkoutMeter, type Workout } from '../workout';
import { SmartBikePoll } from './smart_bike_poll';
import {
  macFromHighFirstHex,
  parseNotify,
  SmartBikeProtocol,
  smartBikeReports,
  type SmartBikeRealdata,
} from './smart_bike_protocol';

/** Before each question: the bike answers one at a time. */
const delayTime = 200;
const clearingMs = 5000;
const highestLevel = 32;

/** In place of a percentage */
const [shuttingDown, chargeDone, charging] = [0, 254, 255];
/** In the order of their codes */
const wifiStates: readonly WifiProvisionStatus[] = ['notProvisioned', 'configuredNotConnected', 'connected'];

const nothingRidden = { seconds: 0, speedTenths: 0, kcalTenths: 0, powerTenths: 0, distanceMeters: 0 };

/** Asks a bike every second how the ride goes, and knows whether it is in a Wi-Fi. */
export class SmartBikeController extends BaseDeiviceController {
  readonly wifiStatus = signal<WifiProvisionStatus>('unknown');
  readonly wifiQuerying = signal(false);
  /** Percent, as last told; -1 when unknown */
  readonly #battery = signal(-1);
  readonly #batteryCode = signal(-1);
  readonly #realdata = signal<SmartBikeRealdata | undefined>(undefined);
  readonly #ride = computed(() => this.#realdata.value ?? nothingRidden);

  readonly levelLabel = computed(() => {
    const ride = this.#realdata.value;
    return String(ride ? Math.min(highestLevel, ride.rawLevel + 1) : 0);
  });
  readonly timeLabel = computed(() => formatVideoMs(this.#ride.value.seconds * 1000));
  readonly speedLabel = computed(() => (this.#ride.value.speedTenths / 10).toFixed(1));
  readonly powerLabel = computed(() => (this.#ride.value.powerTenths / 10).toFixed(1));
  readonly caloriesLabel = computed(() => (this.#ride.value.kcalTenths / 10).toFixed(1));
  readonly distanceKmLabel = computed(() => (this.#ride.value.distanceMeters / 1000).toFixed(2));
  /** For the gauge, which shows charging as a picture */
  readonly battery = computed(() => {
    const code = this.#batteryCode.value;
    return code === charging || code === chargeDone ? code : this.#battery.value;
  });
  readonly batteryLabel = computed(() => {
    const code = this.#batteryCode.value;
    if (code === shuttingDown) return translate('batteryShuttingDown');
    return code === chargeDone ? translate('batteryChargeDone') : batteryStr(this.battery.value);
  });
  readonly wifiStatusLabel = computed(() => {
    if (this.deviceState.value !== 'SERVICE_DISCOVERED') return translate('wifiCheckAfterConnect');
    const status = this.wifiStatus.value;
    return status === 'unknown' && this.wifiQuerying.value ? translate('wifiQuerying') : shortLabel(status);
  });

  /** Its metres take the place of a count. */
  readonly #meter = new WorkoutMeter(({ count, time, kcal }) => this.uploadData(count, time, kcal));
  readonly #links = new Newest();
  readonly #poll = new SmartBikePoll(this.needs.clock, (number) => {
    void this.#ask('queryRealdata');
    if (number % 5 === 0) void this.#ask('queryWifi');
    if (number % 15 === 0) void this.#ask('queryBattery');
  });
  /** Under way; all who want it meanwhile get its outcome. */
  #clearing?: Promise<boolean>;
  #confirmClearing = () => {};
  /** The bike forgot its Wi-Fi, and leaves to start anew: what it said last holds until then. */
  #isStartingAnew = false;

  get isConnect() {
    return this.deviceState.peek() === 'SERVICE_DISCOVERED';
  }

  override async onDiscovered() {
    super.onDiscovered();
    const link = this.#links.begin();
    this.#realdata.value = undefined;
    await wait(this.needs.clock, 500, link);
    if (link.aborted) return;
    this.firmware.openOTANotification();
    await wait(this.needs.clock, 300, link);
    if (!link.aborted) this.resyncFromDevice();
  }

  override resyncFromDevice() {
    if (!this.isConnect) return;
    this.wifiQuerying.value = true;
    void this.#ask('queryBattery');
    void this.#ask('queryDeviceInfo');
    void this.#ask('queryMac');
    void this.#queryWifi();
    void this.#ask('queryRealdata');
    this.#poll.start();
  }

  override onValueChange(msg: BlueValueChangeMsg) {
    super.onValueChange(msg);
    const bodies = parseNotify(msg.value);
    if (bodies.length) this.#poll.noteAnswer();
    for (const body of bodies) this.#follow(body);
  }

  override onUpdateConnectStateMsg({ state }: BlueConnectMsg) {
    if (state !== 'DISCONNECTED') return;
    this.#links.cancel();
    this.#poll.stop();
    this.#meter.file();
    const ride = this.#realdata.peek();
    if (ride) this.#realdata.value = { ...ride, speedTenths: 0, powerTenths: 0 }; // Nobody knows them now.
    this.#confirmClearing();
    this.wifiStatus.value = this.#isStartingAnew ? 'notProvisioned' : 'unknown';
    this.#isStartingAnew = false;
    this.wifiQuerying.value = false;
  }

  protected override forgetWorkout() {
    this.#realdata.value = undefined;
  }

  openSoftAp = () => {
    const { deviceCategory, deviceName, address: mac } = this.deviceModel.peek();
    void this.needs.navigator.push('/softap_provision', {
      alreadyBound: true,
      mac,
      deviceCategory,
      deviceName: deviceName || smartBike,
      wifiStatus: this.wifiStatus.peek(),
    });
  };

  factoryReset = () => this.clearWifiProvision(true);

  /** True once the bike has forgotten its Wi-Fi. It restarts then, and opens a hotspot of its own. */
  async clearWifiProvision(isTold: boolean) {
    if (!this.isConnect) {
      if (isTold) showToast(translate('factoryResetNeedConnect'));
      return false;
    }
    return (this.#clearing ??= this.#clearWifi(isTold));
  }

  /** Forgets what was known of the bike, and leaves it. */
  applyLocalFactoryReset() {
    this.#poll.stop();
    this.#meter.file();
    this.#realdata.value = undefined;
    this.#battery.value = this.#batteryCode.value = -1;
    this.wifiStatus.value = 'notProvisioned';
    this.wifiQuerying.value = false;
    if (!this.isConnect) return;
    this.#isStartingAnew = true;
    this.giveUp();
  }

  async #clearWifi(isTold: boolean) {
    this.#poll.stop();
    this.isGivenUp = true; // The link may end with it, which is no failure.
    const isCleared = (await within(this.needs.clock, clearingMs, this.#askToClearWifi())) ?? false;
    this.#clearing = undefined;
    if (isCleared) this.applyLocalFactoryReset();
    else {
      this.isGivenUp = false;
      if (this.isConnect) this.#poll.start();
    }
    if (isTold) showToast(translate(isCleared ? 'factoryResetLocalDone' : 'factoryResetFailed'));
    return isCleared;
  }

  /** The bike says that it has no Wi-Fi any more, or just restarts. A link that ended before it was told is neither. */
  async #askToClearWifi() {
    const confirmed = new Promise<true>((resolve) => (this.#confirmClearing = () => resolve(true)));
    return (await this.#ask('clearWifiProvision')) && confirmed;
  }

  #follow(body: string) {
    const report = smartBikeReports.read(body);
    switch (report?.kind) {
      case 'battery':
        this.#batteryCode.value = report.code;
        if (report.code >= 1 && report.code <= 100) this.#battery.value = report.code;
        return;
      case 'realdata':
        return this.#followRide(report);
      case 'softwareVersion':
        return this.#noteVersion(lettersOfHex(body.slice(2)).trim());
      case 'mac':
        return this.#noteMac(macFromHighFirstHex(body.slice(2)));
      case 'wifi':
        this.wifiStatus.value = wifiStates[report.state] ?? 'unknown';
        this.wifiQuerying.value = false;
        if (report.state === 0) this.#confirmClearing();
    }
  }

  #followRide(ride: SmartBikeRealdata) {
    this.#realdata.value = ride;
    this.#meter.read({ count: ride.distanceMeters, time: ride.seconds, kcal: ride.kcalTenths / 10 });
    this.noteRunning(this.#meter.told, this.#meter.rest);
  }

  protected override resumeWorkout(counted: Workout) {
    this.#meter.goOnFrom(counted);
  }

  #noteVersion(version: string) {
    const { id, moduleVersion } = this.deviceModel.peek();
    if (version && id > 0 && moduleVersion !== version) void this.firmware.updateDeviceVersionCode(version);
  }

  /** Takes the place of the name that a phone or browser made up. */
  #noteMac(mac: string) {
    const row = this.deviceModel.peek();
    const isMadeUp = !row.address.trim() || isBleUuid(row.address);
    if (isMadeUp && isBleMac(mac)) this.deviceModel.value = { ...row, address: mac };
  }

  async #queryWifi() {
    if (!(await this.#ask('queryWifi'))) return;
    await wait(this.needs.clock, 800);
    this.wifiQuerying.value = false;
  }

  #ask(question: keyof typeof SmartBikeProtocol) {
    return this.writeValue(SmartBikeProtocol[question], { delayTime });
  }
}
