import { computed } from '@preact/signals';
import { format } from '../l10n/ko_date_time_util';
import { translate, type MessageKey } from '../l10n/translate';
import { wait } from '../platform/clock';
import { showToast } from '../ui/toast';
import { askMinutes } from './ask_minutes';
import type { BottomWorkState } from './workout';
import { SteeredController, type SteeredState } from './steered_controller';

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
  readonly timeStr = computed(() => {
    const { mode, time, settingTime } = this.state.value;
    return format(mode === 'TIME' ? Math.max(0, settingTime - time) : time);
  });
  readonly topStateStr = computed(() => translate(this.state.value.mode === 'TIME' ? 'countdown' : 'runtime'));

  /** Asks for the target, if the mode has one. */
  chooseMode = async (mode: CountdownMode) => {
    if (mode === 'TIME') {
      const minutes = await askMinutes(this.around.navigator, 'selectTime', longestMinutes);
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

  protected askCount(): Promise<number | undefined> {
    const { settingCount } = this.state.peek();
    return this.around.navigator.push('KoSelectDialog3', { count: settingCount > 0 ? settingCount : usualCount });
  }

  /** What was asked for counts after a moment, in which the device may say so itself. */
  protected async assume(workState: BottomWorkState) {
    await wait(this.around.clock, 100);
    if (workState === 'STOP') void this.uploadDataAndShowDialog();
    else if (this.state.peek().workState === 'STOP') this.passOver();
    this.change({ workState } as Partial<State>);
  }

  /** To be called with what the device reports, before it is taken over: what it ends or begins anew is uploaded first. */
  protected uploadBefore({ workState, mode, count }: Pick<CountdownState, 'workState' | 'mode' | 'count'>) {
    if (workState === 'STOP') return void this.uploadDataAndShowDialog();
    const held = this.state.peek();
    const hasWrapped = mode !== 'COUNT' && held.count > 9995 && count < 5;
    if (held.workState === 'STOP' || (mode === held.mode && !hasWrapped && count > 0)) return;
    if (mode === held.mode && hasWrapped) this.change({ count: 10_000 } as Partial<State>);
    this.uploadExerciseData();
  }
}
