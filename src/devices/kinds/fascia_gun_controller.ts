import { computed, signal } from '@preact/signals';
import { format } from '../../l10n/ko_date_time_util';
import { translate, translateWithParams } from '../../l10n/translate';
import { hexOfNumber } from '../../platform/bluetooth_text';
import { askMinutes } from '../ask_minutes';
import { BaseDeiviceController } from '../base_deivice_controller';
import type { BlueConnectMsg, BlueValueChangeMsg } from '../ble_plugin';
import { UnheardTime, WorkoutClock } from '../workout_clock';
import { FasciaGunCommand, fasciaGunReports } from './fascia_gun_protocol';

/** The gear and the time are the person's choice. The modes above are for parts of the body and change the gear. */
export const customMode = 1;
const highestGear = 8;
const longestMinutes = 10;

interface FasciaGunState {
  isWorking: boolean;
  /** -1 when unknown */
  mode: number;
  /** 1 to 8, -1 when unknown */
  gear: number;
  /** As the gun tells it, -1 while it stands */
  seconds: number;
  /** Minutes of the custom mode */
  settingTime: number;
  battery: number;
  isHotCompress: boolean;
  hotCompressSeconds: number;
}

/** Switches a massage gun, and notes how long people use it. */
export class FasciaGunController extends BaseDeiviceController {
  readonly state = signal<FasciaGunState>({
    isWorking: false,
    mode: -1,
    gear: -1,
    seconds: 0,
    settingTime: 60,
    battery: -1,
    isHotCompress: false,
    hotCompressSeconds: 0,
  });
  readonly timeStr = computed(() => (this.state.value.seconds < 0 ? '--' : format(this.state.value.seconds)));
  readonly topStateStr = computed(() => {
    const { isWorking, mode } = this.state.value;
    return isWorking ? translate(mode === customMode ? 'countdown' : 'runtime') : '';
  });
  readonly gearStr = computed(() => {
    const { gear } = this.state.value;
    return gear < 0 ? '--' : translateWithParams('massageGear', { gear });
  });
  readonly hotCompressDurationStr = computed(() => {
    const { isHotCompress, hotCompressSeconds } = this.state.value;
    return isHotCompress ? format(hotCompressSeconds) : translate('heatIsOff');
  });
  #workSeconds = 0;
  /** Those of them that passed since the gun was last heard */
  #silentSeconds = 0;
  readonly #clock = new WorkoutClock(this.needs.clock, (seconds) => {
    this.#workSeconds += seconds;
    this.#silentSeconds += seconds;
  });
  readonly #unheard = new UnheardTime(this.needs.clock);
  #hotCompressStartMs = 0;

  override onValueChange(msg: BlueValueChangeMsg) {
    super.onValueChange(msg);
    const report = this.isFromItsService(msg) && fasciaGunReports.read(msg.value);
    if (!report) return;
    const now = this.needs.clock.now();
    const held = this.state.peek();
    const { state, gear, battery, minutes: settingTime } = report;
    const isWorking = state === 1;
    const isHotCompress = report.heat === 1;
    const elapsed = report.mode === customMode ? -report.seconds : report.seconds; // It counts down to 0, or up.
    const unheard = isWorking ? this.#unheard.hear(elapsed) : 0;
    if (!isWorking) this.#unheard.forget();
    if (isWorking && !held.isWorking) {
      this.#clock.start();
      this.#workSeconds = Math.max(0, unheard - this.#silentSeconds); // Those were filed when the link was lost.
    }
    this.#clock.catchUp();
    this.#silentSeconds = 0;
    if (isWorking) this.noteMassage(this.#workSeconds);
    else if (held.isWorking) this.#endMassage();
    if (!held.isHotCompress) this.#hotCompressStartMs = now;
    this.#change({
      isWorking,
      gear,
      battery,
      settingTime,
      isHotCompress,
      hotCompressSeconds: Math.floor((now - this.#hotCompressStartMs) / 1000),
      mode: state === 0 ? customMode : report.mode,
      seconds: state === 0 || gear === 0 ? -1 : report.seconds,
    });
  }

  protected override forgetWorkout() {
    this.#unheard.forget();
  }

  override onUpdateConnectStateMsg({ state }: BlueConnectMsg) {
    if (state !== 'DISCONNECTED') return;
    if (this.state.peek().isWorking) this.#endMassage();
    this.#change({ isWorking: false, isHotCompress: false, gear: 0 });
  }

  toggleVibrate = () => this.#say('CONNECTION_STATE', this.state.peek().isWorking ? 0 : 1);
  toggleHotCompress = () => this.#say('ENABLE_HOTCOMPRESS', this.state.peek().isHotCompress ? 0 : 1);

  /** Resolves when what there was to tell is read. */
  async switchMode(mode: number) {
    void this.#say('SWITCH_MODE', mode, this.state.peek().settingTime);
    const { app, navigator } = this.needs;
    if (app.isFirstClickModeByFasciagun.peek()) return;
    app.saveIsFirstClickModeByFasiagun();
    const title = translate('bodyPartModeTitle');
    await navigator.push('KoComfirmDialog', { title, content: translate('bodyPartModeTip') });
  }

  /** A programme for a part of the body has its own gears, and is left first. */
  chooseGear = async () => {
    const { isWorking, mode, gear } = this.state.peek();
    if (!isWorking) return;
    if (mode !== customMode) {
      const title = translate('leaveModeTitle');
      if (!(await this.needs.navigator.push('KoComfirmDialog', { title, content: translate('leaveModeTip') }))) return;
      await this.switchMode(customMode);
    }
    const items = Array.from({ length: highestGear }, (_, index) =>
      translateWithParams('massageGear', { gear: index + 1 }),
    );
    const index = await this.needs.navigator.push('KoSelectDialog', {
      title: translate('enterGear'),
      items,
      index: Math.max(0, gear - 1),
    });
    if (index !== undefined) void this.#say('Gear', index + 1);
  };

  chooseMinutes = async () => {
    if (!this.state.peek().isWorking) return;
    const settingTime = await askMinutes(this.needs.navigator, 'enterMassageTime', longestMinutes);
    if (!settingTime) return;
    this.#change({ settingTime });
    void this.switchMode(customMode);
  };

  #change(changes: Partial<FasciaGunState>) {
    this.state.value = { ...this.state.peek(), ...changes };
  }

  #endMassage() {
    this.#clock.stop();
    this.uploadMassage(this.#workSeconds);
    this.#workSeconds = 0;
  }

  #say(command: keyof typeof FasciaGunCommand, ...parameters: number[]) {
    return this.writeValue(FasciaGunCommand[command].code(parameters.map((value) => hexOfNumber(value, 1)).join('')));
  }
}
