import { signal } from '@preact/signals';
import { hexOfNumber } from '../../platform/bluetooth_text';
import { wait } from '../../platform/clock';
import type { BlueValueChangeMsg } from '../ble_plugin';
import {
  CountdownController,
  countdownAtFirst,
  type CountdownMode,
  type CountdownState,
} from '../countdown_controller';
import type { BottomWorkState, Workout } from '../workout';
import { HoopCommand, hoopReports } from './hoop_protocol';

/** Of reports. All other codes are free mode, and a stop. */
const modes: Partial<Record<number, CountdownMode>> = { 1: 'COUNT', 2: 'TIME' };
const workStates: Partial<Record<number, BottomWorkState>> = { 0: 'PAUSE', 1: 'ON' };
const wishes = { ON: '01', PAUSE: '00', STOP: '02' };

interface HoopState extends CountdownState {
  kcal: number;
  /** m/s: a sample for each turn, their mean, and the highest of all */
  speedSum: number;
  speedSamples: number;
  averageSpeed: number;
  maxSpeed: number;
  interruptCount: number;
  maxTurns: number;
}

/** kcal that a report can tell */
const caloriesInReport = 65.536;

const noSpeed = { speedSum: 0, speedSamples: 0, averageSpeed: 0, maxSpeed: 0 };
const nothingDone = { ...noSpeed, count: 0, time: 0, kcal: 0, interruptCount: 0, maxTurns: 0 };

/** Follows a hoop, which wants an answer to each of its reports. */
export class HoopController extends CountdownController<HoopState> {
  readonly state = signal<HoopState>({ ...countdownAtFirst, ...nothingDone });
  /** On its way to a countdown the hoop is in free mode for a moment. */
  #isChoosing = false;
  /** Answers on their way */
  readonly #answers = new Set<string>();

  override async onDiscovered() {
    super.onDiscovered();
    await wait(this.needs.clock, 100);
    // What it did out of reach: of a countdown it tells what is left, which makes sense only with its target.
    void this.#say('SEND_REQUEST_SET_PARAMETERS');
    void this.#say('SEND_REQUEST_TRANSIENT_DATA');
    if (this.bodyHex) void this.#say('SEND_REQUEST_SET_SEX', this.bodyHex);
  }

  override onValueChange({ value }: BlueValueChangeMsg) {
    const report = hoopReports.read(value);
    switch (report?.kind) {
      case 'greeting':
        void this.#answer('SEND_REQUEST_TRANSIENT_DATA');
        void this.#answer('SEND_REQUEST_SET_PARAMETERS');
        if (!this.isOn) void this.#answer('SEND_REQUEST_SWITCH_MODE', '03'); // It would end a countdown.
        return;
      case 'personal':
        return void this.#answer('SEND_RESPONSE_PERSONAL_DATA');
      case 'calories':
        return void this.#answer('SEND_RESPONSE_TOTAL_CALORIES');
      case 'settings': {
        void this.#answer('SEND_RESPONSE_SET_PARAMETERS');
        const { settingTime, settingCount } = report;
        return this.change({ settingTime, settingCount });
      }
      case 'live':
        void this.#answer('SEND_RESPONSE_TRANSIENT_DATA');
        return this.#followLive(report);
    }
  }

  override work() {
    this.#queryBattery();
    void this.changeWorkState('ON');
    void this.switchMode(this.state.peek().mode);
    this.display(nothingDone);
  }

  override async switchMode(mode: CountdownMode) {
    this.change({ mode });
    const target = hexOfNumber(this.targetOf(mode), 2, 'little');
    this.#isChoosing = true;
    void this.#say('SEND_REQUEST_SWITCH_MODE');
    if (mode === 'COUNT') await this.#say('SEND_REQUEST_SET_COUNTS', target);
    if (mode === 'TIME') await this.#say('SEND_REQUEST_SET_TIMES', target);
    this.#isChoosing = false;
  }

  override async changeWorkState(wanted: BottomWorkState) {
    if (await this.#say('SEND_REQUEST_SWITCH_STATE', wishes[wanted])) await this.assume(wanted);
  }

  /** The hoop keeps its targets, and tells them. */
  protected override get firstMinutes() {
    return this.targetOf('TIME') / 60;
  }

  protected override callUp() {
    return this.#say('SEND_REQUEST_TRANSIENT_DATA');
  }

  #followLive(report: Extract<ReturnType<typeof hoopReports.read>, { kind: 'live' }>) {
    const held = this.state.peek();
    const workState = workStates[report.state] ?? 'STOP';
    const mode = modes[report.mode] ?? 'FREEDOM';
    const told = {
      count: mode === 'COUNT' ? done(held.settingCount, report.count) : report.count,
      time: mode === 'TIME' ? done(held.settingTime, report.time) : report.time,
    };
    const { count = held.count } = told;
    const { interruptCount, maxTurns, battery } = report;
    this.follow({
      ...speedsOf(held, count, report.speed / 1000),
      ...told,
      workState,
      mode: this.#isChoosing ? held.mode : mode,
      kcal: this.#caloriesOf(told, report.calories / 1000),
      interruptCount,
      maxTurns,
      battery,
    });
  }

  /** Of long workouts they no longer fit into the report, and begin again at 0. */
  #caloriesOf({ count = Infinity, time = Infinity }: Partial<Workout>, told: number) {
    const before = this.meter.told;
    const isAnother = time < before.time || (count < before.count && before.count < 9996);
    // Out of reach they may have begun again long ago. Less than 1 kcal too few is no sign of that.
    const missing = isAnother ? 0 : Math.ceil((before.kcal - told - 1) / caloriesInReport);
    return told + Math.max(0, missing) * caloriesInReport;
  }

  /** After the app was ended, the mode is news only to the page. */
  protected override uploadMidway() {
    if (this.meter.rest.count > 0) void this.uploadDataAndShowDialog();
  }

  /** A page that was in the background hears hundreds of reports at once: one answer does for all of them. */
  async #answer(command: keyof typeof HoopCommand, parameters?: string) {
    if (this.#answers.has(command)) return;
    this.#answers.add(command);
    await this.#say(command, parameters);
    this.#answers.delete(command);
  }

  #queryBattery() {
    if (this.state.peek().battery < 0) void this.#say('SEND_REQUEST_TRANSIENT_DATA');
  }

  #say(command: keyof typeof HoopCommand, parameters?: string) {
    return this.writeValue(HoopCommand[command].code(parameters));
  }
}

/** Countdowns tell what is left. As long as their target isn't known, that is no news. */
const done = (target: number, left: number) => (target > 0 ? Math.max(0, target - left) : undefined);

function speedsOf(held: HoopState, count: number, speed: number) {
  if (count === 0) return noSpeed;
  const maxSpeed = Math.max(held.maxSpeed, speed);
  if (count === held.count) return { maxSpeed };
  const speedSum = held.speedSum + speed;
  const speedSamples = held.speedSamples + 1;
  return { maxSpeed, speedSum, speedSamples, averageSpeed: speedSum / speedSamples };
}
