import { signal } from '@preact/signals';
import { translate } from '../../l10n/translate';
import { hexOfNumber } from '../../platform/bluetooth_text';
import { wait } from '../../platform/clock';
import { Newest } from '../../platform/newest';
import { showToast } from '../../ui/toast';
import type { BlueConnectMsg, BlueValueChangeMsg } from '../ble_plugin';
import { ffb0 } from '../catalogue';
import {
  CountdownController,
  countdownAtFirst,
  type CountdownMode,
  type CountdownState,
} from '../countdown_controller';
import { getCalorieByCount, type BottomWorkState, type Workout } from '../workout';
import { HorizontalbarCommand, aa55Reports, f55fReports } from './horizontalbar_protocol';

/** Of the newer bar, each in the order of its codes */
const modes: readonly CountdownMode[] = ['FREEDOM', 'TIME', 'COUNT'];
const workStates: readonly BottomWorkState[] = ['STOP', 'ON', 'PAUSE'];

/** What the older bar offers: to count without end, or for so many seconds */
export const limitsOfSeconds = [0, 30, 60, 90] as const;
const wishes = { ON: '01', PAUSE: '04', STOP: '02' };

/** While someone trains, they tell the time every second. */
const longestSilenceMs = 2500;
const highestTarget = 500;
const usualTarget = 10;

interface HorizontalbarState extends CountdownState {
  /** The newer of two generations */
  isAA55: boolean;
}

/** Follows a pull-up bar. The bar leads: what the app asks for counts once the bar reports it. */
export class HorizontalbarController extends CountdownController<HorizontalbarState> {
  readonly state = signal<HorizontalbarState>({ ...countdownAtFirst, isAA55: false });
  /** What it has heard since it was connected. The reset also starts the newer bar, until the mode ends that. */
  #greeting: 'nothing' | 'reset' | 'mode' | 'all' = 'nothing';
  readonly #greetings = new Newest();

  protected override kcalOf({ count }: Workout) {
    return getCalorieByCount(this.body, count);
  }

  override async onDiscovered() {
    super.onDiscovered();
    const turn = this.#greetings.begin();
    const isAA55 = this.profile !== ffb0;
    const isOfSameGeneration = isAA55 === this.state.peek().isAA55;
    this.display({ isAA55, ...(!isOfSameGeneration && { mode: 'FREEDOM' }) });
    // Only the newer one says by itself that it was started out of reach.
    const mayBeOn = this.isOn || (isAA55 && this.isReconnecting);
    if (mayBeOn && (await this.#goesOn(turn))) return;
    if (this.isOn) await this.#end(turn);
    this.#greeting = 'nothing';
    this.display({ workState: 'STOP', count: 0, time: 0 });
    await wait(this.needs.clock, 100, turn);
    if (turn.aborted || this.#greeting !== 'nothing') return; // Somebody has started it.
    this.#greeting = 'reset';
    this.#say(isAA55 ? 'SEND_REQUEST_RESET' : 'RESET');
  }

  override onValueChange({ value }: BlueValueChangeMsg) {
    if (!this.state.peek().isAA55) return this.#followF55F(value);
    if (this.#greeting === 'reset') this.#synchronise();
    this.#followAA55(value);
  }

  override onUpdateConnectStateMsg(msg: BlueConnectMsg) {
    if (msg.state === 'DISCONNECTED') this.#greetings.cancel(); // What isn't heard now says nothing.
    super.onUpdateConnectStateMsg(msg);
  }

  override work() {
    this.changeWorkState('ON');
  }

  override changeWorkState(wanted: BottomWorkState) {
    const { isAA55, workState } = this.state.peek();
    if (this.#greeting === 'nothing' || this.#greeting === 'reset') this.#synchronise(); // Later, it would end this.
    if (!isAA55) return this.#say('EXERCISE_WRITE', wishes[wanted]);
    this.#say('QUERY_BATTERY');
    if (wanted === 'ON') this.#say(workState === 'PAUSE' ? 'SEND_REQUEST_SWITCH_STATE_RESUME' : 'SEND_REQUEST_RESET');
    else this.#say(`SEND_REQUEST_SWITCH_STATE_${wanted}`);
  }

  /** Of the newer bar */
  override switchMode(mode: CountdownMode) {
    this.change({ mode });
    const code = hexOfNumber(modes.indexOf(mode) + 1, 1) + hexOfNumber(this.targetOf(mode), 2, 'little');
    this.#say('SEND_REQUEST_SWITCH_MODE', code);
  }

  /** Of the older bar: one of `limitsOfSeconds` */
  switchLimit = (index: number) => {
    const settingTime = limitsOfSeconds[index]!;
    this.display({ mode: settingTime ? 'TIME' : 'FREEDOM', settingTime, time: 0 });
    this.#say('SWITCH_MODE_WRITE', hexOfNumber(index, 1));
  };

  protected override async askCount() {
    const items = Array.from({ length: highestTarget }, (_, index) => `${index + 1} ${translate('times')}`);
    const title = translate('backwardCounting');
    const index = await this.needs.navigator.push('KoSelectDialog', { title, items, index: usualTarget - 1 });
    return index === undefined ? undefined : index + 1;
  }

  /** The older bar has nothing that it could be asked. */
  protected override callUp() {
    if (this.state.peek().isAA55) this.#say('QUERY_BATTERY');
  }

  /** Whether it is in a workout, perhaps the one that the link was lost in. The rest of the greeting would end that. */
  async #goesOn(turn: AbortSignal) {
    this.#greeting = 'all';
    if (this.state.peek().isAA55) this.#tellTime();
    const { told } = this.meter;
    if (this.state.peek().workState === 'PAUSE') return true; // Then it has nothing to tell.
    await wait(this.needs.clock, longestSilenceMs, turn);
    return turn.aborted || this.meter.told !== told;
  }

  /** It was over out of reach. The bar may still tell how it ended. */
  async #end(turn: AbortSignal) {
    this.changeWorkState('STOP');
    await wait(this.needs.clock, 300, turn);
    if (turn.aborted || !this.isOn) return;
    void this.uploadDataAndShowDialog();
    this.display({ workState: 'STOP' }); // If the bar wasn't heard for another reason, its workout goes on.
  }

  #synchronise() {
    this.#greeting = 'mode';
    if (!this.state.peek().isAA55) return;
    this.#tellTime();
    this.switchMode(this.state.peek().mode);
  }

  #tellTime() {
    const seconds = Math.floor(this.needs.clock.now() / 1000);
    this.#say('SEND_REQUEST_SET_TIME', hexOfNumber(seconds, 4, 'little'));
    this.#say('SEND_REQUEST_SYNC_START');
  }

  #followAA55(value: string) {
    const report = aa55Reports.read(value);
    if (report?.kind === 'battery') this.change({ battery: report.percent });
    if (report?.kind !== 'status') return;
    const mode = modes[report.mode - 1];
    const workState = workStates[report.state];
    if (!mode || !workState) return;
    const { count, time, target } = report;
    const isNew = workState === 'ON' && this.state.peek().workState === 'STOP' && count === 0 && time <= 1;
    if (isNew && this.#greeting !== 'all') return; // Nobody's workout
    if (this.#greeting === 'mode') this.#greeting = 'all';
    this.follow({
      workState,
      mode,
      count,
      time,
      ...(mode === 'TIME' && { settingTime: target }),
      ...(mode === 'COUNT' && { settingCount: target }),
    });
  }

  #followF55F(value: string) {
    const report = f55fReports.read(value);
    const { mode, settingTime, workState } = this.state.peek();
    switch (report?.kind) {
      case 'time':
      case 'timeLeft':
        // With a limit the bar tells what is left of it.
        return this.change({ time: mode === 'TIME' ? Math.max(0, settingTime - report.seconds) : report.seconds });
      case 'count':
        return this.change({ count: report.count });
      case 'exercise':
        if (report.state === 1 && workState === 'STOP') this.change({ workState: 'ON', count: 0, time: 0 });
        if (report.state !== 0 && report.state !== 2) return;
        if (workState !== 'STOP') void this.uploadDataAndShowDialog();
        return this.change({ workState: 'STOP' });
      case 'battery':
        return this.change({ battery: report.percent });
      case 'switchedOff':
        showToast(translate('deviceSwitchedOff'));
        return this.disconnect();
    }
  }

  #say(command: keyof typeof HorizontalbarCommand, parameters?: string) {
    void this.writeValue(HorizontalbarCommand[command].code(parameters));
  }
}
