import { signal } from '@preact/signals';
import { hexOfNumber, lettersOfHex } from '../../platform/bluetooth_text';
import { wait } from '../../platform/clock';
import type { BlueValueChangeMsg } from '../ble_plugin';
import {
  CountdownController,
  countdownAtFirst,
  type CountdownMode,
  type CountdownState,
} from '../countdown_controller';
import type { BottomWorkState } from '../workout';
import { readLiveEnd, StairClimberCommand, stairClimberReports } from './stair_climber_protocol';

type Report<Kind> = Extract<ReturnType<typeof stairClimberReports.read>, { kind: Kind }>;

/** Of reports. All other codes are free mode, and a stop. */
const modes: Partial<Record<number, CountdownMode>> = { 2: 'TIME', 3: 'COUNT' };
const workStates: Partial<Record<number, BottomWorkState>> = { 1: 'ON', 2: 'PAUSE' };
const wishes = { ON: 'RESUME', PAUSE: 'PAUSE', STOP: 'STOP' } as const;
/** How the battery is told while it charges: full, and not yet */
const batteryCodes: Partial<Record<number, number>> = { 254: 100, 255: -1 };
/** Among the flags of a stored workout */
const moreFollow = 0x20;
/** In the place of the flags: no workout */
const noWorkout = 0x11;

interface StairClimberState extends CountdownState {
  /** Steps a minute, as the machine has it */
  speed: number;
  /** -1 before the machine has told any */
  kcalTenths: number;
}

const nothingDone = { count: 0, time: 0, speed: 0, kcalTenths: -1 };

/** Follows a stair climber, which also brings the workouts that it did alone. */
export class StairClimberController extends CountdownController<StairClimberState> {
  readonly state = signal<StairClimberState>({ ...countdownAtFirst, ...nothingDone });
  /** Of the workouts that came since the machine was told to forget some: whether it may forget this one, too */
  #history: Promise<boolean>[] = [];

  override get kcal() {
    return Math.max(0, this.state.value.kcalTenths) / 10;
  }

  get kcalStr() {
    const { kcalTenths, count } = this.state.value;
    return kcalTenths < 0 && count < 1 ? '--' : this.kcal.toFixed(2);
  }

  override get averageSpeed() {
    return this.state.value.speed || super.averageSpeed;
  }

  override async onDiscovered() {
    super.onDiscovered();
    this.#history = [];
    if (!this.isOn) this.display({ ...nothingDone, workState: 'STOP' }); // Before it can tell what it goes on with.
    await wait(this.needs.clock, 200);
    this.firmware.openOTANotification();
    void this.#say('SET_TIME', hexOfNumber(Math.floor(this.needs.clock.now() / 1000), 4, 'little'));
    if (this.bodyHex) void this.#say('SET_BODY', this.bodyHex);
    void this.#say('QUERY_BATTERY');
    void this.#say('QUERY');
    void this.#say('READ_DEVICE_INFO');
    void this.#say('SYNC_HISTORY');
  }

  override onValueChange(msg: BlueValueChangeMsg) {
    super.onValueChange(msg);
    const report = stairClimberReports.read(msg.value);
    switch (report?.kind) {
      case 'live':
        return this.#followLive(report, readLiveEnd(msg.value));
      case 'battery': {
        const battery = batteryCodes[report.code] ?? report.code;
        return battery > 100 ? undefined : this.change({ battery });
      }
      case 'goodbye':
        return this.disconnect();
      case 'workout':
        return void this.#keepWorkout(report);
      case 'deviceInfo': {
        const end = 6 + report.bytes * 2;
        if (report.bytes > 1 && msg.value.length >= end)
          void this.firmware.learnProductType(lettersOfHex(msg.value.slice(8, end)));
      }
    }
  }

  override work() {
    this.display(nothingDone);
    void this.#say('QUERY_BATTERY');
    void this.changeWorkState('ON');
    this.switchMode(this.state.peek().mode);
  }

  override switchMode(mode: CountdownMode) {
    this.change({ mode });
    const target = hexOfNumber(this.targetOf(mode), 2, 'little');
    if (mode === 'FREEDOM') void this.#say('FREE_MODE');
    if (mode === 'TIME') void this.#say('TIME_MODE', target);
    if (mode === 'COUNT') void this.#say('COUNT_MODE', target);
  }

  override async changeWorkState(wanted: BottomWorkState) {
    if (await this.#say(wishes[wanted])) await this.assume(wanted);
  }

  protected override callUp() {
    return this.#say('QUERY');
  }

  /** Of all sheets only this one has no picture of the device. */
  protected override showReportDialog() {
    return this.needs.navigator.push('CustomSportDialog', this.report);
  }

  #followLive({ state, time, count }: Report<'live'>, end: ReturnType<typeof readLiveEnd>) {
    const held = this.state.peek();
    const workState = workStates[state] ?? 'STOP';
    const mode = end.mode === undefined ? held.mode : (modes[end.mode] ?? 'FREEDOM');
    const { speed = held.speed, kcalTenths = held.kcalTenths, target = 0 } = end;
    this.follow({
      workState,
      mode,
      time,
      count,
      speed,
      kcalTenths,
      ...(target > 0 && mode === 'TIME' && { settingTime: target }),
      ...(target > 0 && mode === 'COUNT' && { settingCount: target }),
    });
  }

  /** Only once the backend has all of them, the machine may forget them. */
  async #keepWorkout({ flags, moment, time, count, kcalTenths }: Report<'workout'>) {
    if (flags === noWorkout) return;
    const history = this.#history;
    history.push(this.uploadStoredData([{ moment: moment * 1000, time, count, kcal: kcalTenths / 10 }]));
    if (flags & moreFollow) return;
    const isKept = (await Promise.all(history)).every(Boolean);
    if (!isKept || history !== this.#history) return; // After a lost link it sends all of them again.
    this.#history = [];
    void this.#say('END_SYNC_HISTORY', hexOfNumber(history.length, 2, 'little'));
  }

  #say(command: keyof typeof StairClimberCommand, parameters?: string) {
    return this.writeValue(StairClimberCommand[command].code(parameters));
  }
}
