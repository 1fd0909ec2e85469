import { signal } from '@preact/signals';
import type { BlueConnectMsg, BlueValueChangeMsg } from '../ble_plugin';
import { reports } from '../frames';
import { SteeredController, type SteeredState } from '../steered_controller';
import type { BottomWorkState, Workout } from '../workout';
import { WorkoutClock } from '../workout_clock';

/** The ab roller's language has no frames and no checksums. */
export const wheelCommands = { greeting: 'F1F1FF0100007E', query: '54', setExerciseCount: '590000' };
export const wheelReports = reports('big', { count: ['54', { count: [2, 3] }] });

/** The roller only counts; the app keeps the time. */
export class WheelController extends SteeredController<SteeredState> {
  readonly state = signal<SteeredState>({ workState: 'STOP', count: 0, time: 0, battery: -1 });
  readonly #clock = new WorkoutClock(this.needs.clock, (seconds) => {
    const { workState, time } = this.state.peek();
    if (workState === 'ON') this.change({ time: time + seconds });
  });

  protected override kcalOf({ count }: Workout) {
    return (this.weightKg * count * 3.9) / 1000;
  }

  override onDiscovered() {
    super.onDiscovered();
    void this.writeValue(wheelCommands.greeting);
    void this.writeValue(wheelCommands.query);
    if (this.state.peek().workState !== 'STOP' && !this.#clock.isRunning) this.#clock.start(); // The workout goes on.
  }

  override onValueChange(msg: BlueValueChangeMsg) {
    super.onValueChange(msg);
    const report = this.isFromItsService(msg) && wheelReports.read(msg.value);
    if (!report) return;
    const { count, time } = this.meter.told;
    const isStopped = this.state.peek().workState === 'STOP';
    if (this.isOn && isStopped && report.count > count) {
      this.display({ workState: 'ON', count, time }); // The app was ended in the middle of it.
      this.#clock.start();
    }
    const hasBegunAnew = isStopped && report.count < count; // Then the time is that of the last workout.
    this.change({ count: report.count, ...(hasBegunAnew && { time: 0 }) });
  }

  override onUpdateConnectStateMsg(msg: BlueConnectMsg) {
    if (this.isReconnecting) this.#clock.catchUp();
    else if (msg.state === 'DISCONNECTED') this.#clock.stop();
    super.onUpdateConnectStateMsg(msg);
  }

  protected override forgetWorkout() {
    super.forgetWorkout();
    this.change({ workState: 'STOP' }); // Only people begin and end its workouts.
  }

  override work() {
    this.change({ time: 0 }); // By the app's own clock. Whether the roller begins anew, only the roller can tell.
    this.display({ count: 0 });
    this.change({ workState: 'ON' });
    this.#clock.start();
    void this.writeValue(wheelCommands.setExerciseCount);
    void this.writeValue(wheelCommands.query);
  }

  override changeWorkState(workState: BottomWorkState) {
    if (workState === 'STOP') this.#clock.stop();
    else this.#clock.catchUp();
    this.change({ workState });
  }
}
