import { computed } from '@preact/signals';
import { format } from '../l10n/ko_date_time_util';
import { translate } from '../l10n/translate';
import { wait } from '../platform/clock';
import { Newest } from '../platform/newest';
import type { BottomWorkState, Workout } from './workout';
import { WorkoutController, type WorkoutState } from './workout_controller';

const silenceMs = 10_000;
const betweenCallsMs = 2000;
/** After as many failures the phone's link counts as lost. */
const mostCalls = 5;

export interface SteeredState extends WorkoutState {
  workState: BottomWorkState;
  /** Percent; 254 and 255 while charging, -1 when unknown */
  battery: number;
  /** Only kinds with modes have these two. In `TIME` the page counts down from `settingTime` seconds. */
  mode?: string;
  settingTime?: number;
}

/** Devices that people start, pause and end on the page */
export abstract class SteeredController<State extends SteeredState> extends WorkoutController<State> {
  readonly timeStr = computed(() => {
    const { mode, time, settingTime = 0 } = this.state.value;
    return format(mode === 'TIME' ? Math.max(0, settingTime - time) : time);
  });
  readonly topStateStr = computed(() => translate(this.state.value.mode === 'TIME' ? 'countdown' : 'runtime'));

  readonly #silence = new Newest();

  /** Asks a device that tells every second how the workout goes for something harmless. */
  protected callUp?(): unknown;

  abstract work(): unknown;
  /** Pauses, goes on or ends. */
  abstract changeWorkState(wanted: BottomWorkState): unknown;

  /** What the buttons of the bottom bar ask for */
  ask = (wanted: BottomWorkState) => {
    const { workState } = this.state.peek();
    if (workState === wanted) return;
    if (workState === 'STOP') {
      if (wanted === 'ON') this.work();
    } else if (wanted === 'STOP') void this.stop();
    else this.changeWorkState(wanted);
  };

  protected override read(reading: Partial<Workout>) {
    const { time } = this.meter.told;
    super.read(reading);
    if (this.callUp && this.meter.told.time !== time) void this.#callWhenSilent();
  }

  /**
   * A link may be lost without a word, until something is written. Asked only after a time that ran, and a few times, a
   * device that is left alone can still fall asleep.
   */
  async #callWhenSilent() {
    const turn = this.#silence.begin();
    const { clock } = this.needs;
    await wait(clock, silenceMs, turn);
    for (let calls = 0; calls < mostCalls; calls++) {
      const isOn = this.state.peek().workState === 'ON' && this.deviceState.peek() === 'SERVICE_DISCOVERED';
      if (turn.aborted || !isOn) return;
      this.callUp!();
      await wait(clock, betweenCallsMs, turn);
    }
  }

  async stop() {
    const { navigator } = this.needs;
    const answer = navigator.push('KoBottomComfirmDialog', { title: translate('end'), content: translate('stopTip') });
    const question = navigator.top.peek();
    /** It was ended on the device meanwhile, or wouldn't hear the answer. */
    const isPointless = computed(
      () => this.state.value.workState === 'STOP' || this.deviceState.value !== 'SERVICE_DISCOVERED',
    );
    const unfollow = isPointless.subscribe((isSo) => isSo && question?.close());
    const isSure = await answer;
    unfollow();
    if (isSure) this.changeWorkState('STOP');
  }
}
