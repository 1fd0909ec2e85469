import { signal } from '@preact/signals';
import { translate, translateWithParams, type MessageKey } from '../../l10n/translate';
import { hexOfNumber, lettersOfHex } from '../../platform/bluetooth_text';
import { isRecent, wait } from '../../platform/clock';
import { askMinutes } from '../ask_minutes';
import type { BlueValueChangeMsg } from '../ble_plugin';
import { SteeredController, type SteeredState } from '../steered_controller';
import { getCalorieByCount, nothingCounted, type BottomWorkState, type Workout } from '../workout';
import { VOBCommand, vobReports } from './vob_protocol';

type VOBMode = 'FREEDOM' | 'TIME' | 'LOW_SPEED' | 'MIDDLE_SPEED' | 'HEIGHT_SPEED';
export const vobModes: readonly { mode: VOBMode; label: MessageKey }[] = [
  { mode: 'FREEDOM', label: 'freedomMode' },
  { mode: 'TIME', label: 'timedMode' },
  { mode: 'LOW_SPEED', label: 'lowSpeedMode' },
  { mode: 'MIDDLE_SPEED', label: 'middleSpeedMode' },
  { mode: 'HEIGHT_SPEED', label: 'highSpeedMode' },
];
/** The gear with which each speed programme begins. It goes up after one minute and after two. */
const firstGears: Partial<Record<VOBMode, number>> = { LOW_SPEED: 1, MIDDLE_SPEED: 4, HEIGHT_SPEED: 7 };
const usualGear = 3;
const longestMinutes = 100;
/** So long the machine may still report what was before the person did something. */
const settlingMs = 1000;

interface VOBState extends SteeredState {
  mode: VOBMode;
  /** 0 while the rope stands */
  gear: number;
  /** Jumps a minute, as the machine has it */
  speed: number;
  /** Seconds of the timed mode, -1 when there are none */
  settingTime: number;
}

/** Follows the machine that turns a rope, and changes its gears. */
export class VOBController extends SteeredController<VOBState> {
  readonly state = signal<VOBState>({
    workState: 'STOP',
    count: 0,
    time: 0,
    battery: -1,
    mode: 'FREEDOM',
    gear: 0,
    speed: 0,
    settingTime: -1,
  });
  #pausedGear = 0;
  /** Seconds of the workout before the speed programme */
  #freeSeconds = 0;
  #lastActionTime = 0;
  /** The machine's own figures where the page began at 0 */
  #before = nothingCounted;
  /** It ran when it was last heard of: its next report tells whether it still does. */
  #mayBeOver = false;

  protected override kcalOf({ count }: Workout) {
    return getCalorieByCount(this.body, count);
  }

  override async onDiscovered() {
    super.onDiscovered();
    const { isReconnecting } = this;
    const wasRunning = this.state.peek().workState === 'ON';
    this.#mayBeOver = wasRunning;
    if (!isReconnecting) {
      this.#beginAt0();
      this.change({ workState: wasRunning ? 'ON' : 'STOP', gear: 0 });
    }
    await wait(this.needs.clock, 100);
    this.firmware.openOTANotification();
    void this.#say('QUERY_BATTERY');
    if (!wasRunning && !isReconnecting) void this.#reset(); // Otherwise it still has what was done out of reach.
    void this.#say('QUERY_MAX_GEAR');
    void this.#say('QUERY_DEVICE_INFO');
  }

  override onValueChange(msg: BlueValueChangeMsg) {
    super.onValueChange(msg);
    const report = vobReports.read(msg.value);
    if (report?.kind === 'live') this.#follow(report);
    if (report?.kind === 'maxGear' && report.gear > 0) this.needs.app.saveVOBMaxGear(report.gear);
    if (report?.kind === 'battery') this.change({ battery: report.percent });
    if (report?.kind === 'deviceInfo') {
      void this.firmware.learnProductType(lettersOfHex(msg.value.slice(8, 6 + report.bytes * 2)));
    }
  }

  override work() {
    this.switchMode(this.state.peek().mode);
  }

  override changeWorkState(wanted: BottomWorkState) {
    this.#noteAction();
    if (wanted === 'PAUSE') this.#pausedGear = this.state.peek().gear;
    this.switchGear(wanted === 'ON' ? this.#pausedGear : 0);
    this.change({ workState: wanted });
  }

  /** Also starts a workout, or goes on with it. */
  switchMode(mode: VOBMode) {
    const { mode: before, settingTime, workState, time } = this.state.peek();
    if (mode === 'TIME' && before !== 'TIME') this.meter.file();
    if (workState === 'STOP') void this.#reset();
    this.#freeSeconds = workState === 'STOP' ? 0 : time;
    this.change({ mode });
    if (mode === 'TIME' && settingTime > 0) void this.#say('ENTER_COUNTDOWN', hexOfNumber(settingTime, 2, 'little'));
    else void this.#say('ENTER_FREEDOM');
    if (firstGears[mode]) this.#autoChangeSpeedByDuration(0);
    else if (workState !== 'ON') this.switchGear(usualGear);
    this.change({ workState: 'ON' });
    this.#noteAction();
  }

  switchGear(gear: number) {
    if (gear === this.state.peek().gear) return;
    this.change({ gear });
    void this.#say('SWITCH_GEAR', hexOfNumber(gear, 1));
  }

  chooseMode = async (mode: VOBMode) => {
    if (mode === 'TIME') {
      const minutes = await askMinutes(this.needs.navigator, 'selectTime', longestMinutes);
      if (!minutes) return;
      this.change({ settingTime: minutes * 60 });
    }
    this.switchMode(mode);
  };

  /** Also starts a workout, or goes on with it. */
  chooseGear = async () => {
    const items = Array.from({ length: this.needs.app.vobMaxGear.peek() }, (_, index) =>
      translateWithParams('machineGear', { gear: index + 1 }),
    );
    const index = await this.needs.navigator.push('KoSelectDialog', { title: translate('setGear'), items, index: 0 });
    if (index === undefined) return;
    this.updateProgress(index + 1);
  };

  updateProgress(gear: number) {
    const { mode, workState } = this.state.peek();
    if (workState === 'STOP') void this.#reset();
    this.change({ workState: gear > 0 ? 'ON' : 'PAUSE', mode: firstGears[mode] ? 'FREEDOM' : mode });
    this.switchGear(gear);
    this.#noteAction();
  }

  protected override resumeWorkout(counted: Workout) {
    super.resumeWorkout(counted);
    if (this.isOn) this.display({ workState: 'ON' });
  }

  protected override callUp() {
    return this.#say('QUERY_BATTERY');
  }

  /** Nobody calls out the jumps of this machine. */
  protected override callOut() {}

  #follow(report: Extract<ReturnType<typeof vobReports.read>, { kind: 'live' }>) {
    const { gear, seconds, count, speed, target } = report;
    const isSettling = isRecent(this.needs.clock, this.#lastActionTime, settlingMs);
    if (isSettling && !this.isOn) return; // Whether it has heard the end, only the next report tells.
    const isTimed = report.mode === 2;
    const held = this.state.peek();
    const isOver = (isTimed && target > 0 && seconds >= target) || (this.#mayBeOver && gear === 0);
    const isStarting = held.workState === 'STOP' && gear > 0 && !isOver && !isSettling; // On the machine
    if (isStarting) this.change({ workState: 'ON' });
    if (this.meter.hasFallen({ count })) this.#before = nothingCounted; // It has begun anew.
    else if (this.meter.hasFallen({ time: seconds })) {
      this.#before = { ...this.#before, time: 0 };
      this.meter.read({ time: seconds }); // It times anew, but goes on counting.
    }
    this.read({ count, time: seconds });
    if (isSettling) return;

    this.#mayBeOver = false;
    let mode = isStarting ? 'FREEDOM' : held.mode;
    if (isTimed) mode = 'TIME';
    else if (mode === 'TIME' || (firstGears[mode] && gear !== held.gear)) mode = 'FREEDOM';
    const time = seconds - this.#before.time;
    if (time < this.#freeSeconds) this.#freeSeconds = 0;
    this.change({ mode, gear, speed, ...(isTimed && { settingTime: target }) });
    this.display({ count: count - this.#before.count, time });
    if (firstGears[mode] && held.workState === 'ON') this.#autoChangeSpeedByDuration(time - this.#freeSeconds);
    if (held.workState === 'ON' && isOver) this.change({ workState: 'STOP' });
  }

  #autoChangeSpeedByDuration(seconds: number) {
    const step = Math.min(2, Math.floor(seconds / 60));
    this.switchGear(firstGears[this.state.peek().mode]! + step);
  }

  async #reset() {
    if (await this.#say('RESET')) this.#beginAt0();
  }

  #beginAt0() {
    this.#before = this.meter.told;
    this.meter.goOnFrom(this.#before);
    this.display({ count: 0, time: 0 });
  }

  #noteAction() {
    this.#lastActionTime = this.needs.clock.now();
  }

  #say(command: keyof typeof VOBCommand, parameters?: string) {
    return this.writeValue(VOBCommand[command].code(parameters));
  }
}
