import { computed, signal } from '@preact/signals';
import { format } from '../../l10n/ko_date_time_util';
import { translate, translateWithParams } from '../../l10n/translate';
import { hexOfNumber } from '../../platform/bluetooth_text';
import { logDebug } from '../../platform/log';
import { showToast } from '../../ui/toast';
import { askMinutes } from '../ask_minutes';
import { BaseDeiviceController } from '../base_deivice_controller';
import type { BlueConnectMsg, BlueValueChangeMsg } from '../ble_plugin';
import { commands, reports, summed } from '../frames';
import { UnheardTime } from '../workout_clock';

export const MVR39Command = commands(summed, {
  SWITCH_STATE: 'F55F61000200',
  SWITCH_MODE: 'F55F61030200',
  SEND_TIME: 'F55F610402',
  SEMD_GEAR: 'F55F61010200',
});

export const mvr39Reports = reports('little', {
  status: ['F55F610008', { state: [5], mode: [6], speed: [7], fault: [12] }],
  state: ['F55F610002', { state: [6] }],
  speed: ['F55F6101', { speed: [6] }],
  mode: ['F55F6103', { mode: [6] }],
  time: ['F55F6104', { minutes: [5], seconds: [6] }],
});

type MVR39WorkState = 'SHUTDOWN' | 'POWON' | 'WORKING';
const workStates: Partial<Record<number, MVR39WorkState>> = { 0x11: 'SHUTDOWN', 0x10: 'POWON', 0x01: 'WORKING' };
/** Standing by is said differently to a machine that is off. */
const wishes = { SHUTDOWN: 0x11, POWON: 0x00, WORKING: 0x01 };
const switchOn = 0x10;

/** By their codes. Each comes with its minutes. */
const modes = [
  { minutes: 10 }, // The manual one
  { label: 'P1', minutes: 3 },
  { label: 'P2', minutes: 5 },
  { label: 'P3', minutes: 7 },
  { label: 'P4', minutes: 10 },
  { label: 'P5', minutes: 10 },
];
const highestGear = 20;
const longestMinutes = 10;

interface MVR39State {
  workState: MVR39WorkState;
  /** 0 to 20 */
  speed: number;
  /** Of `modes`: 0 is the manual one */
  mode: number;
  /** Seconds that are left */
  time: number;
  /** The same in minutes, rounded up; -1 before the machine has told any */
  settingTime: number;
}

/** Steers a vibration machine. What it was asked for counts once it says so itself. */
export class MVR39Controller extends BaseDeiviceController {
  readonly state = signal<MVR39State>({ workState: 'SHUTDOWN', speed: 0, mode: 0, time: 0, settingTime: -1 });
  readonly isOn = computed(() => this.state.value.workState !== 'SHUTDOWN');
  readonly timeStr = computed(() => format(this.state.value.time));
  readonly settingTimeStr = computed(() => {
    const { settingTime } = this.state.value;
    return translateWithParams('wholeMinutes', { m: settingTime < 0 ? '--' : settingTime });
  });
  readonly modeStr = computed(() => labelOf(this.state.value.mode));
  /** Since it began to work: it tells the time every second. */
  #timeReports = 0;
  readonly #unheard = new UnheardTime(this.needs.clock);

  override onDiscovered() {
    super.onDiscovered();
    this.#change({ workState: 'SHUTDOWN' });
  }

  override onValueChange(msg: BlueValueChangeMsg) {
    super.onValueChange(msg);
    const report = mvr39Reports.read(msg.value);
    switch (report?.kind) {
      case 'status':
        this.#switchStatus(report.state);
        this.#switchModel(report.mode);
        this.#dealSpeed(report.speed);
        if (report.fault) logDebug('vibration machine', 'fault', report.fault);
        return;
      case 'state':
        return this.#switchStatus(report.state);
      case 'speed':
        return this.#dealSpeed(report.speed);
      case 'mode':
        return this.#switchModel(report.mode);
      case 'time':
        return this.#dealTime(report.minutes, report.seconds);
    }
  }

  protected override forgetWorkout() {
    this.#unheard.forget();
  }

  override onUpdateConnectStateMsg({ state }: BlueConnectMsg) {
    if (state === 'DISCONNECTED' && this.state.peek().workState === 'WORKING') this.#uploadRun();
  }

  changeWorkState(wanted: MVR39WorkState) {
    const isOff = this.state.peek().workState === 'SHUTDOWN';
    if (isOff && wanted === 'SHUTDOWN') return;
    void this.#say('SWITCH_STATE', isOff ? switchOn : wishes[wanted]);
  }

  togglePower = () => this.changeWorkState(this.state.peek().workState === 'SHUTDOWN' ? 'POWON' : 'SHUTDOWN');

  toggleWork = () => {
    const { workState } = this.state.peek();
    if (workState === 'SHUTDOWN') showToast(translate('switchDeviceOnFirst'));
    else this.changeWorkState(workState === 'WORKING' ? 'POWON' : 'WORKING');
  };

  changeMode(index: number) {
    const mode = modes[index];
    if (!mode) return;
    void this.#say('SWITCH_MODE', index);
    this.changeSettingTime(mode.minutes);
  }

  changeSettingTime(minutes: number) {
    void this.#say('SEND_TIME', minutes, 0);
  }

  changeGear(gear: number) {
    void this.#say('SEMD_GEAR', gear);
  }

  chooseGear = async () => {
    const items = Array.from({ length: highestGear }, (_, index) =>
      translateWithParams('machineGear', { gear: index + 1 }),
    );
    const index = await this.#choose(translate('speedAdjustment'), items);
    if (index !== undefined) this.changeGear(index + 1);
  };

  chooseMinutes = async () => {
    const minutes = await askMinutes(this.needs.navigator, 'timeAdjustment', longestMinutes);
    if (minutes) this.changeSettingTime(minutes);
  };

  chooseMode = async () => {
    const index = await this.#choose(
      translate('modeSwitching'),
      modes.map((_, mode) => labelOf(mode)),
    );
    if (index !== undefined) this.changeMode(index);
  };

  #choose(title: string, items: readonly string[]) {
    return this.needs.navigator.push('KoSelectDialog', { title, items, index: 0 });
  }

  #switchStatus(code: number) {
    const workState = workStates[code];
    if (workState !== 'WORKING') this.#unheard.forget();
    const before = this.state.peek().workState;
    if (!workState || workState === before) return;
    if (before === 'WORKING') this.#uploadRun();
    this.#timeReports = 0; // Those that came while it stood, as after a time was set, don't count.
    this.#change({ workState });
  }

  #switchModel(mode: number) {
    if (modes[mode]) this.#change({ mode });
  }

  #dealSpeed(speed: number) {
    if (speed <= highestGear) this.#change({ speed });
  }

  #dealTime(minutes: number, seconds: number) {
    if (minutes > longestMinutes || seconds > 60) return;
    const time = minutes * 60 + seconds;
    const isWorking = this.state.peek().workState === 'WORKING';
    this.#timeReports += (isWorking && this.#unheard.hear(-time)) || 1;
    if (isWorking) this.noteMassage(this.#timeReports);
    this.#change({ time, settingTime: minutes + Math.ceil(seconds / 60) });
  }

  #uploadRun() {
    this.uploadMassage(this.#timeReports);
    this.#timeReports = 0;
  }

  #change(changes: Partial<MVR39State>) {
    this.state.value = { ...this.state.peek(), ...changes };
  }

  #say(command: keyof typeof MVR39Command, ...parameters: number[]) {
    return this.writeValue(MVR39Command[command].code(parameters.map((value) => hexOfNumber(value, 1)).join('')));
  }
}

const labelOf = (mode: number) => modes[mode]!.label ?? translate('manualMode');
