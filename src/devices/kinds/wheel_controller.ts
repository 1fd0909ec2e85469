import { signal } from '@preact/signals';
import type { BlueConnectMsg, BlueValueChangeMsg } from '../ble_plugin';
import { reports } from '../frames';
import { SteeredController, type SteeredState } from '../steered_controller';
import type { BottomWorkState } from '../workout';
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

  get kcal() {
    return (this.weightKg * this.state.value.count * 3.9) / 1000;
  }

  override onDiscovered() {
    super.onDiscovered();
    void this.writeValue(wheelCommands.greeting);
    void this.writeValue(wheelCommands.query);
    if (this.state.peek().workState !== 'STOP') this.#clock.start(); // The workout goes on, and its time with it.
  }

  override onValueChange(msg: BlueValueChangeMsg) {
    super.onValueChange(msg);
    const report = this.isFromItsService(msg) && wheelReports.read(msg.value);
    if (!report) return;
    const { count, time } = this.meter.told;
    if (this.isOn && report.count > count && this.state.peek().workState === 'STOP') {
      this.display({ workState: 'ON', count, time }); // The app was ended in the middle of it.
      this.#clock.start();
    }
    this.change({ count: report.count });
  }

  override onUpdateConnectStateMsg(msg: BlueConnectMsg) {
    if (msg.state === 'DISCONNECTED') this.#clock.stop();
    super.onUpdateConnectStateMsg(msg);
  }

  protected override forgetWorkout() {
    super.forgetWorkout();
    this.change({ workState: 'STOP' }); // Only people begin and end its workouts.
  }

  override work() {
    this.display({ count: 0, time: 0 });
    this.change({ workState: 'ON' });
    this.#clock.start();
    void this.writeValue(wheelCommands.setExerciseCount);
  }

  override changeWorkState(workState: BottomWorkState) {
    if (workState === 'STOP') this.#clock.stop();
    else this.#clock.catchUp();
    this.change({ workState });
  }
}
