import { signal } from '@preact/signals';
import { hexOfNumber } from '../../platform/bluetooth_text';
import { wait, within } from '../../platform/clock';
import type { Route, RouteMap } from '../../platform/navigator';
import { Newest } from '../../platform/newest';
import type { BlueConnectMsg, BlueValueChangeMsg } from '../ble_plugin';
import { SteeredController, type SteeredState } from '../steered_controller';
import type { BottomWorkState } from '../workout';
import { WorkoutClock } from '../workout_clock';
import { QX47Command, qx47Reports } from './qx47_protocol';

export type QX47Mode = 'FREEDOM' | 'GROUP';

interface QX47State extends SteeredState {
  /** As the machine counts them. `count` has the repetitions, which are what people see and hear. */
  movements: number;
  mode: QX47Mode;
  groupSetting: RouteMap['QX47GroupSettingDialog']['out'];
  /** From 1 */
  currentGroup: number;
  groupSeconds: number;
  /** Repetitions a minute, when the last one came */
  averageSpeed: number;
  /** Between two groups */
  isResting: boolean;
}

const nothingDone = { count: 0, movements: 0, time: 0, averageSpeed: 0 };
/** Without a movement for longer than this the time stands. */
const longestStandstill = 10;
/** Seconds for a movement that the page heard of late, as after a while in the background */
const usualMovement = 2;

const getShowCount = (movements: number) => Math.floor(movements / 2);

/** Follows the six-in-one ab machine and its five sisters. They only count: workout, groups and time are the app's. */
export class QX47Controller extends SteeredController<QX47State> {
  readonly state = signal<QX47State>({
    ...nothingDone,
    workState: 'STOP',
    battery: -1,
    mode: 'FREEDOM',
    groupSetting: { groups: 6, reps: 20, restSeconds: 30 },
    currentGroup: 1,
    groupSeconds: 0,
    isResting: false,
  });
  readonly #clock = new WorkoutClock(this.needs.clock, (seconds) => this.#pass(seconds));
  #lastDeviceCount?: number;
  #lastCountTime = 0;
  /** Seconds in which nothing could be heard, and for which no movement was told yet */
  #silentSeconds = 0;
  readonly #lines = new Newest();
  #rest?: Route;

  override get kcal() {
    return (this.state.value.movements * this.weightKg * 3.1) / 1000;
  }

  override get averageSpeed() {
    return this.state.value.averageSpeed;
  }

  override async onDiscovered() {
    super.onDiscovered();
    const { workState, isResting } = this.state.peek();
    const goesOn = this.isReconnecting && workState === 'ON'; // Nobody on the machine would notice that it had ended.
    if (!goesOn || isResting) this.#lastDeviceCount = undefined;
    if (!this.isReconnecting) this.change({ workState: 'STOP' }); // By the end of the wait somebody may have started.
    await wait(this.needs.clock, 60);
    const seconds = Math.floor(this.needs.clock.now() / 1000);
    void this.writeValue(QX47Command.SEND_REQUEST_DEVICE_MSG.code());
    void this.writeValue(QX47Command.SEND_REQUEST_SET_TIME.code(hexOfNumber(seconds, 4)));
    void this.writeValue(QX47Command.SEND_REQUEST_SYNC_START.code());
  }

  override onValueChange(msg: BlueValueChangeMsg) {
    super.onValueChange(msg);
    const report = qx47Reports.read(msg.value);
    if (report?.kind === 'count') this.#follow(report.movements);
    if (report?.kind === 'battery') this.change({ battery: report.percent });
    if (report?.kind !== 'clear') return;
    this.#clock.stop();
    this.#lastDeviceCount = undefined;
    this.#beginAnew();
  }

  override onUpdateConnectStateMsg(msg: BlueConnectMsg) {
    if (msg.state === 'DISCONNECTED' && !this.isReconnecting) {
      this.#clock.stop();
      this.#rest?.close(); // No other group follows: the workout ends with the link.
    }
    super.onUpdateConnectStateMsg(msg);
  }

  override work() {
    this.changeWorkState('ON');
    if (this.state.peek().mode === 'GROUP') void this.#announceGroup('开始');
    else this.#announce('start_exercise.m4a');
  }

  override changeWorkState(workState: BottomWorkState) {
    const { workState: before } = this.state.peek();
    if (workState !== 'ON') this.#clock.stop();
    else if (before === 'STOP') this.#beginAnew();
    this.change({ workState });
    if (workState === 'STOP') void this.showReportDialog(); // Also of a workout without a repetition
  }

  /** What the buttons ask for is also said. */
  override ask = (wanted: BottomWorkState) => {
    const { workState } = this.state.peek();
    if (workState === wanted) return;
    if (workState === 'STOP') return this.work();
    this.changeWorkState(wanted);
    this.#announce(({ ON: 'resume', PAUSE: 'pause', STOP: 'stop' } as const)[wanted] + '_exercise.m4a');
  };

  /** Groups are set up first. */
  chooseMode = async (mode: QX47Mode) => {
    if (mode === 'FREEDOM') return this.change({ mode });
    const { groupSetting } = this.state.peek();
    const chosen = await this.needs.navigator.push('QX47GroupSettingDialog', groupSetting);
    if (chosen) this.change({ mode, groupSetting: chosen });
  };

  protected override callOut(count: number, before: number) {
    if (this.state.peek().mode === 'FREEDOM') super.callOut(count, before);
  }

  #beginAnew() {
    this.#lastCountTime = this.#silentSeconds = 0;
    this.change({ ...nothingDone, currentGroup: 1, groupSeconds: 0 });
  }

  #follow(deviceCount: number) {
    const last = this.#lastDeviceCount;
    this.#lastDeviceCount = deviceCount;
    const { workState, isResting } = this.state.peek();
    if (workState !== 'ON' || isResting) return;

    this.#clock.catchUp();
    // The first report after connecting stands for one movement. A machine whose count has fallen began again at 0.
    const moved = last === undefined ? 1 : deviceCount - (deviceCount < last ? 0 : last);
    const { mode, groupSetting, currentGroup, ...held } = this.state.peek();
    const late = Math.min(this.#silentSeconds, Math.max(0, moved) * usualMovement);
    this.#silentSeconds -= late;
    const time = held.time + late;
    const movements = held.movements + moved;
    const count = getShowCount(movements);
    this.change({
      movements,
      count,
      time,
      groupSeconds: held.groupSeconds + late,
      ...(time > 0 && { averageSpeed: (count / time) * 60 }),
    });
    this.#lastCountTime = time;

    const groupsDone = Math.floor(count / groupSetting.reps);
    if (mode === 'GROUP' && groupsDone >= currentGroup) {
      this.change({ currentGroup: Math.min(groupsDone, groupSetting.groups) }); // Lost reports can make it two at once.
      if (groupsDone >= groupSetting.groups) this.changeWorkState('STOP');
      else void this.#showPause();
    } else if (moved > 0 && !this.#clock.isRunning) this.#clock.start();
  }

  /** Of a long time without a movement only the beginning counts. */
  #pass(seconds: number) {
    const { workState, isResting, time, groupSeconds } = this.state.peek();
    if (workState !== 'ON' || isResting) return;
    const counted = Math.min(seconds, this.#lastCountTime + longestStandstill + 1 - time);
    this.#silentSeconds = counted < seconds ? this.#silentSeconds + seconds - counted : 0;
    this.change({ time: time + counted, groupSeconds: groupSeconds + counted });
    if (time + counted - this.#lastCountTime > longestStandstill && !this.isReconnecting) this.#clock.stop();
  }

  async #showPause() {
    void this.#announceGroup('结束');
    this.#clock.stop();
    const { groupSetting, currentGroup, groupSeconds } = this.state.peek();
    const { groups, reps, restSeconds } = groupSetting;
    this.change({ isResting: true, groupSeconds: 0 });
    const { navigator } = this.needs;
    const answer = navigator.push('QX47PauseDialog', {
      trainSeconds: groupSeconds,
      averageSpeed: groupSeconds && Math.floor((reps * 60) / groupSeconds),
      restSeconds,
      currentGroup,
      totalGroups: groups,
    });
    this.#rest = navigator.top.peek();
    const goesOn = await answer;
    this.change({ isResting: false });
    const { workState, count } = this.state.peek();
    if (!goesOn || workState !== 'ON') return;
    this.change({ currentGroup: Math.floor(count / reps) + 1 }); // The first, if someone has cleared the count.
    void this.#announceGroup('开始');
  }

  async #announceGroup(what: '开始' | '结束') {
    const { clock, sounds } = this.needs;
    const turn = this.#lines.begin();
    const said = sounds.playVoiceAudio(`group_${this.state.peek().currentGroup}.mp3`);
    // The phone's own voice takes longer than a recording, and may never end.
    await Promise.all([wait(clock, 800, turn), within(clock, 2000, said, turn)]);
    if (!turn.aborted) void sounds.playVoiceAudio(`${what}.mp3`);
  }

  #announce(file: string) {
    this.#lines.cancel();
    void this.needs.sounds.playVoiceAudio(file);
  }
}
