import { computed } from '@preact/signals';
import { format } from '../l10n/ko_date_time_util';
import { translate, type MessageKey } from '../l10n/translate';
import { showToast } from '../ui/toast';
import type { BottomWorkState } from './workout';
import { WorkoutController, type WorkoutState } from './workout_controller';

export type CountdownMode = 'FREEDOM' | 'TIME' | 'COUNT';
export const countdownModes: readonly { mode: CountdownMode; label: MessageKey }[] = [
  { mode: 'FREEDOM', label: 'freedomMode' },
  { mode: 'TIME', label: 'timeMode' },
  { mode: 'COUNT', label: 'countMode' },
];

export interface CountdownState extends WorkoutState {
  workState: BottomWorkState;
  mode: CountdownMode;
  /** Percent; 254 and 255 while charging, -1 when unknown */
  battery: number;
  /** Targets of the two countdowns, -1 when there is none. `count` and `time` are what was done, not what is left. */
  settingCount: number;
  settingTime: number;
}

const longestMinutes = 90;
const usualCount = 200;

/** Devices that people start, pause and end on the page, and that can count down a time or a number. */
export abstract class CountdownController<State extends CountdownState> extends WorkoutController<State> {
  abstract work(): unknown;
  /** Pauses, goes on or ends. */
  abstract changeWorkState(wanted: BottomWorkState): unknown;
  abstract switchMode(mode: CountdownMode): unknown;

  readonly countStr = computed(() => {
    const { mode, count, settingCount } = this.state.value;
    return String(mode === 'COUNT' ? Math.max(0, settingCount - count) : count);
  });
  readonly countExplain = computed(() => translate(this.state.value.mode === 'COUNT' ? 'remainNumber' : 'totalHops'));
  readonly timeStr = computed(() => {
    const { mode, time, settingTime } = this.state.value;
    return format(mode === 'TIME' ? Math.max(0, settingTime - time) : time);
  });
  readonly topStateStr = computed(() => translate(this.state.value.mode === 'TIME' ? 'countdown' : 'runtime'));

  /** What the buttons of the bottom bar ask for */
  ask = (wanted: BottomWorkState) => {
    const { workState } = this.state.peek();
    if (workState === wanted) return;
    if (workState === 'STOP') {
      if (wanted === 'ON') this.work();
    } else if (wanted === 'STOP') void this.stop();
    else this.changeWorkState(wanted);
  };

  async stop() {
    const isSure = await this.around.navigator.push('KoBottomComfirmDialog', {
      title: translate('end'),
      content: translate('stopTip'),
    });
    if (isSure) this.changeWorkState('STOP');
  }

  /** Asks for the target, if the mode has one. */
  chooseMode = async (mode: CountdownMode) => {
    if (mode === 'TIME') {
      const items = Array.from({ length: longestMinutes }, (_, index) => `${index + 1} ${translate('minutes')}`);
      const index = await this.around.navigator.push('KoSelectDialog', {
        title: translate('selectTime'),
        items,
        index: 0,
      });
      if (index === undefined) return;
      this.change({ settingTime: (index + 1) * 60 } as Partial<State>);
    }
    if (mode === 'COUNT') {
      const { settingCount } = this.state.peek();
      const count = await this.around.navigator.push('KoSelectDialog3', {
        count: settingCount > 0 ? settingCount : usualCount,
      });
      if (count === 0) showToast(translate('enterCountdownNumber'));
      if (!count) return;
      this.change({ settingCount: count } as Partial<State>);
    }
    this.switchMode(mode);
  };
}
