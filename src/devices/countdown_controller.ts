import { computed } from '@preact/signals';
import { translate, type MessageKey } from '../l10n/translate';
import { wait } from '../platform/clock';
import { showToast } from '../ui/toast';
import { askMinutes } from './ask_minutes';
import type { BlueConnectMsg } from './ble_plugin';
import { SteeredController, type SteeredState } from './steered_controller';
import { nothingCounted, type BottomWorkState, type Workout } from './workout';

export type CountdownMode = 'FREEDOM' | 'TIME' | 'COUNT';
export const countdownModes: readonly { mode: CountdownMode; label: MessageKey }[] = [
  { mode: 'FREEDOM', label: 'freedomMode' },
  { mode: 'TIME', label: 'timeMode' },
  { mode: 'COUNT', label: 'countMode' },
];

export interface CountdownState extends SteeredState {
  mode: CountdownMode;
  /** Targets of the two countdowns, -1 when there is none. `count` and `time` are what was done, not what is left. */
  settingCount: number;
  settingTime: number;
}

/** Nothing is known yet. */
export const countdownAtFirst: CountdownState = {
  workState: 'STOP',
  count: 0,
  time: 0,
  mode: 'FREEDOM',
  battery: -1,
  settingCount: -1,
  settingTime: -1,
};

const longestMinutes = 90;
const usualCount = 200;

/** Devices that can also count down a time or a number. */
export abstract class CountdownController<State extends CountdownState> extends SteeredController<State> {
  abstract switchMode(mode: CountdownMode): unknown;

  readonly countStr = computed(() => {
    const { mode, count, settingCount } = this.state.value;
    return String(mode === 'COUNT' ? Math.max(0, settingCount - count) : count);
  });
  readonly countExplain = computed(() => translate(this.state.value.mode === 'COUNT' ? 'remainNumber' : 'totalHops'));

  /** Asks for the target, if the mode has one. */
  chooseMode = async (mode: CountdownMode) => {
    if (mode === 'TIME') {
      const minutes = await askMinutes(this.needs.navigator, 'selectTime', longestMinutes, this.firstMinutes);
      if (!minutes) return;
      this.change({ settingTime: minutes * 60 } as Partial<State>);
    }
    if (mode === 'COUNT') {
      const count = await this.askCount();
      if (count === 0) showToast(translate('enterCountdownNumber'));
      if (!count) return;
      this.change({ settingCount: count } as Partial<State>);
    }
    this.switchMode(mode);
  };

  /** Seconds or repetitions that the mode counts down, 0 when there are none */
  protected targetOf(mode: CountdownMode) {
    const { settingCount, settingTime } = this.state.peek();
    return Math.max(0, { FREEDOM: 0, TIME: settingTime, COUNT: settingCount }[mode]);
  }

  /** Where the choice of a time begins */
  protected get firstMinutes() {
    return 1;
  }

  protected askCount(): Promise<number | undefined> {
    const { settingCount } = this.state.peek();
    return this.needs.navigator.push('KoSelectDialog3', { count: settingCount > 0 ? settingCount : usualCount });
  }

  override onUpdateConnectStateMsg(msg: BlueConnectMsg) {
    super.onUpdateConnectStateMsg(msg);
    // A workout that has ended doesn't go on: what the device counts out of reach is all new.
    if (msg.state === 'DISCONNECTED' && !this.isOn) this.meter.goOnFrom(nothingCounted);
  }

  /** It was on when the app was ended. If it is over by now, the device's first report has the rest. */
  protected override resumeWorkout(counted: Workout) {
    super.resumeWorkout(counted);
    const { count, time } = counted;
    if (this.isOn) this.display({ workState: 'ON', count, time } as Partial<State>);
  }

  /** What was asked for shows after a moment, in which the device may say so itself. */
  protected async assume(workState: BottomWorkState) {
    await wait(this.needs.clock, 100);
    if (workState === 'STOP') void this.uploadDataAndShowDialog();
    this.display({ workState } as Partial<State>);
  }

  /** Takes over what the device reports. */
  protected follow(now: Partial<State> & Pick<CountdownState, 'workState' | 'mode'>) {
    const held = this.state.peek();
    const { workState, mode, count = held.count } = now;
    const isOver = this.isOn && workState === 'STOP';
    const hasRunOver = held.count > 9995 && held.count < 10_000 && count < 5; // Some counters go on past four digits.
    if (this.isOn && mode === held.mode && mode !== 'COUNT' && hasRunOver) {
      this.change({ count: 10_000 } as Partial<State>);
      this.uploadMidway();
      this.meter.goOnFrom({ ...this.meter.told, count: 0 }); // Time and calories go on.
    } else if (this.isOn && !isOver && mode !== held.mode) {
      this.uploadMidway();
      this.meter.read({ time: now.time }); // Another mode times anew, but may go on counting.
    }

    // The last ones come with the report that ends the workout, unless the device has cleared its figures already.
    const hasCleared = count < held.count;
    if (isOver && hasCleared) void this.uploadDataAndShowDialog();
    this.change(now as Partial<State>);
    if (isOver && !hasCleared) void this.uploadDataAndShowDialog();
  }

  /** The person goes on in another mode, or past what the device can count. */
  protected uploadMidway() {
    this.meter.file();
  }
}
