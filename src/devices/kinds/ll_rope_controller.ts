import { signal } from '@preact/signals';
import { hexOfNumber, lettersOfHex } from '../../platform/bluetooth_text';
import { wait } from '../../platform/clock';
import { Newest } from '../../platform/newest';
import type { BlueValueChangeMsg } from '../ble_plugin';
import {
  CountdownController,
  countdownAtFirst,
  type CountdownMode,
  type CountdownState,
} from '../countdown_controller';
import { reports } from '../frames';
import type { BottomWorkState, Workout } from '../workout';

/** Without header and checksum: the first byte tells them apart. */
export const llRopeReports = reports('little', {
  battery: ['02', { percent: [1] }],
  live: [
    '04',
    {
      state: [1],
      time: [2, 2],
      count: [4, 2],
      speed: [6, 2],
      trips: [8, 2],
      currentJumps: [10, 2],
      kcal: [12, 2],
    },
  ],
  mode: ['10', { mode: [1], target: [2, 2] }],
  /** One that the rope did alone. The moment is in seconds since 1970. */
  workout: ['05', { moment: [2, 4], time: [6, 2], count: [8, 2], kcal: [14, 2] }],
  productType: ['07', {}],
});
type Report<Kind> = Extract<ReturnType<typeof llRopeReports.read>, { kind: Kind }>;

/** In the order of their codes, which begin at 1 */
const modes: readonly CountdownMode[] = ['FREEDOM', 'TIME', 'COUNT'];
const wishes = { ON: '03050000', PAUSE: '03040000', STOP: '03060000' };
const queryBattery = '0200';
const queryLive = '0400';
const freeMode = '03010000';
const forgetWorkouts = '0308';
/** So long after the last of its workouts the rope has no more. */
const lastWorkoutMs = 1000;

interface LLRopeState extends CountdownState {
  /** Jumps a minute */
  maxSpeed: number;
  speed: number;
  trips: number;
  currentJumps: number;
  maxJumps: number;
  kcal: number;
}

const nothingDone = { count: 0, time: 0, kcal: 0, maxSpeed: 0, speed: 0, currentJumps: 0, maxJumps: 0 };

/** Follows a Reuleaux rope, which also brings the workouts that it did alone. */
export class LLRopeController extends CountdownController<LLRopeState> {
  readonly state = signal<LLRopeState>({ ...countdownAtFirst, ...nothingDone, trips: 0 });
  #initSent = false;
  /** It may be in the middle of a workout, or have begun one out of reach. */
  #goesOn = false;
  /** By moment: the rope may bring one again. */
  readonly #workouts = new Map<number, Workout & { moment: number }>();
  readonly #arrivals = new Newest();

  override async onDiscovered() {
    super.onDiscovered();
    this.firmware.openOTANotification();
    this.#initSent = false;
    this.#goesOn = this.isOn || this.isReconnecting;
    this.#arrivals.cancel();
    this.#workouts.clear();
    if (!this.isOn) this.display(nothingDone); // Not after the wait: by then the rope may have told what it goes on with.
    await wait(this.needs.clock, 100);
    void this.writeValue(queryBattery);
    void this.writeValue(queryLive);
  }

  override onValueChange(msg: BlueValueChangeMsg) {
    super.onValueChange(msg);
    if (!this.isFromItsService(msg)) return;
    if (!this.#initSent) this.#sendInitCommand();
    const report = llRopeReports.read(msg.value);
    if (report?.kind === 'battery') this.change({ battery: report.percent });
    if (report?.kind === 'live') this.#followLive(report);
    if (report?.kind === 'mode') this.#followMode(report);
    if (report?.kind === 'workout') void this.#keepWorkout(report);
    if (report?.kind === 'productType') void this.firmware.learnProductType(lettersOfHex(msg.value.slice(2)));
  }

  /** The rope says by itself when it begins. */
  override work() {
    this.display(nothingDone);
    void this.writeValue(queryBattery);
    this.switchMode(this.state.peek().mode);
  }

  override switchMode(mode: CountdownMode) {
    const code = { FREEDOM: '0301', TIME: '0302', COUNT: '0303' }[mode];
    void this.writeValue(code + hexOfNumber(this.targetOf(mode), 2, 'little'));
    this.change({ mode, maxJumps: 0 });
  }

  override async changeWorkState(wanted: BottomWorkState) {
    if (await this.writeValue(wishes[wanted])) await this.assume(wanted);
  }

  protected override callUp() {
    return this.writeValue(queryLive);
  }

  #sendInitCommand() {
    this.#initSent = true;
    const seconds = Math.floor(this.needs.clock.now() / 1000);
    for (const command of [`0100${hexOfNumber(seconds, 4, 'little')}`, '1000', '03070000'])
      void this.writeValue(command);
    if (!this.#goesOn) void this.writeValue(freeMode); // It would end a workout that the link was lost in.
  }

  #followLive({ state, speed: told, count, time, kcal, trips, currentJumps }: Report<'live'>) {
    const held = this.state.peek();
    const best = count < held.count ? nothingDone : held; // Of this workout, not of the one before it
    const speed = held.count > 0 && count > 0 ? told : 0;
    this.follow({
      workState: (['STOP', 'ON'] as const)[state] ?? 'PAUSE',
      mode: held.mode,
      count,
      time,
      kcal,
      trips,
      currentJumps,
      speed,
      maxSpeed: Math.max(best.maxSpeed, speed),
      maxJumps: Math.max(best.maxJumps, currentJumps),
    });
  }

  #followMode({ mode: code, target }: Report<'mode'>) {
    const mode = modes[code - 1] ?? 'FREEDOM';
    const goesOn = this.#goesOn && this.isOn && mode === this.state.peek().mode; // Then it was only asked.
    if (!goesOn) this.meter.file();
    this.display({
      ...(!goesOn && { ...nothingDone, workState: 'STOP' }),
      mode,
      ...(mode === 'TIME' && { settingTime: target }),
      ...(mode === 'COUNT' && { settingCount: target }),
    });
  }

  /** Only once the backend has all of them, the rope may forget them. */
  async #keepWorkout({ moment, time, count, kcal }: Report<'workout'>) {
    const turn = this.#arrivals.begin();
    this.#workouts.set(moment, { time, count, kcal, moment: moment * 1000 });
    await wait(this.needs.clock, lastWorkoutMs, turn);
    if (turn.aborted || !(await this.uploadStoredData([...this.#workouts.values()])) || turn.aborted) return;
    this.#workouts.clear();
    void this.writeValue(forgetWorkouts);
  }

  protected override showReportDialog() {
    const { maxJumps, currentJumps, trips, maxSpeed } = this.state.peek();
    return this.needs.navigator.push('LLSportDialog', { ...this.report, maxJumps, currentJumps, trips, maxSpeed });
  }
}
