import { translate } from '../l10n/translate';
import type { BottomWorkState } from './workout';
import { WorkoutController, type WorkoutState } from './workout_controller';

export interface SteeredState extends WorkoutState {
  workState: BottomWorkState;
  /** Percent; 254 and 255 while charging, -1 when unknown */
  battery: number;
}

/** Devices that people start, pause and end on the page */
export abstract class SteeredController<State extends SteeredState> extends WorkoutController<State> {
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

  async stop() {
    const { navigator } = this.around;
    const answer = navigator.push('KoBottomComfirmDialog', { title: translate('end'), content: translate('stopTip') });
    const question = navigator.top.peek();
    const unfollow = this.state.subscribe(({ workState }) => {
      if (workState === 'STOP') question?.close(); // It was ended on the device meanwhile.
    });
    const isSure = await answer;
    unfollow();
    if (isSure) this.changeWorkState('STOP');
  }
}
