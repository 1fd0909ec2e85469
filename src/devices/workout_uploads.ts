import * as z from 'zod/mini';
import type { AddPushUpsRequest, HistoryNet } from '../backend/history_net';
import { readableObjects } from '../backend/lenient_fields';
import type { Clock } from '../platform/clock';
import type { StorageService } from '../platform/storage_service';
import { faultyDays, Outbox } from '../stores/outbox';
import type { UserStore } from '../stores/user_store';
import type { Workout } from './workout';

const text = z.string();
const unsentWorkout = z.object({
  userId: z.int(),
  /** The device has it too, and brings it again until it is told to forget it. */
  isStored: z.boolean(),
  request: z.object({
    exerciseTime: z.number(),
    exerciseNumber: z.number(),
    burnCalories: z.number(),
    deviceType: text,
    todayDate: text,
  }),
  faultyDays,
});
type UnsentWorkout = z.infer<typeof unsentWorkout>;

const notes = z.object({ unsent: readableObjects(unsentWorkout), settled: z.array(text) });

/** One that a device is counting, or was when the app ended */
const runningWorkout = z.object({
  /** Earlier versions didn't note whose it is. */
  userId: z.optional(z.int()),
  counted: z.object({ count: z.number(), time: z.number(), kcal: z.number() }),
  /** Milliseconds since 1970 */
  moment: z.number(),
  /** What of it nobody has uploaded yet */
  rest: z.nullable(unsentWorkout),
});
type RunningWorkouts = Record<string, z.infer<typeof runningWorkout>>;

/** Later, a device that has counted more has rather begun anew. */
const mayGoOnMs = 3_600_000;

/** So many of the workouts that devices bring again are recognised. */
const rememberedWorkouts = 500;
const deviceAndDate = ({ request }: UnsentWorkout) => `${request.deviceType} ${request.todayDate}`;
const nameOf = (workout: UnsentWorkout) => `${workout.userId} ${deviceAndDate(workout)}`;

/** Brings workouts to the backend, each with its date and whose it is. */
export class WorkoutUploads {
  readonly #outbox: Outbox<UnsentWorkout>;
  /** Those of devices that may bring them again */
  #settled: readonly string[];
  /** By the category of their device */
  #running: RunningWorkouts;
  readonly #runningBefore: RunningWorkouts;
  #isSaving = false;
  /** Whoever is signed in, or was last: a logout ends connections, and a workout under way is still that person's. */
  #userId: number | null = null;

  constructor(
    net: Pick<HistoryNet, 'addPushUps'>,
    private readonly storage: StorageService,
    private readonly user: Pick<UserStore, 'userData'>,
    clock: Pick<Clock, 'now'>,
  ) {
    const { unsent, settled } = storage.getObj('unsent_workouts', notes) ?? { unsent: [], settled: [] };
    this.#settled = settled;
    this.#outbox = new Outbox({
      unsent,
      keep: (workouts) => void storage.saveObj('unsent_workouts', { unsent: workouts, settled: this.#settled }),
      userId: () => user.userData.peek().userId,
      // By its date, which stays the same, the backend can tell one that comes again.
      post: ({ request }) => net.addPushUps(request),
      onSettled: this.#remember,
      clock,
    });
    this.#running = this.#runningBefore = storage.getObj('running_workouts', z.record(text, runningWorkout)) ?? {};
    for (const deviceType of Object.keys(this.#runningBefore)) this.fileRunning(deviceType);
    user.userData.subscribe(({ userId }) => (this.#userId = userId ?? this.#userId));
  }

  async upload(request: AddPushUpsRequest) {
    if (this.#userId === null) return;
    const workout = { userId: this.#userId, isStored: false, request };
    this.#outbox.note(workout);
    this.#settleRunning(request.deviceType);
    const reply = await this.#outbox.send(workout);
    if (reply?.ok) await this.sendUnsent(); // The backend works again, should some have failed before.
  }

  /** Should the app be ended now, the next start sends the request. It holds what nobody has uploaded yet, if there is any. */
  noteRunning(deviceType: string, counted: Workout, moment: number, request: AddPushUpsRequest | null) {
    if (this.#userId === null) return;
    const rest = request && { userId: this.#userId, isStored: false, request };
    void this.#saveRunning(deviceType, { userId: this.#userId, counted, moment, rest });
  }

  /** Nobody else will upload it: the app was ended, or the person logged out. It waits for them with the other unsent ones. */
  fileRunning(deviceType: string) {
    const rest = this.#running[deviceType]?.rest;
    if (!rest) return;
    this.#outbox.note(rest);
    this.#settleRunning(deviceType);
  }

  /** What a device had counted when the app was ended a while ago. Nobody needs to upload it again. */
  countedBefore(deviceType: string, now: number): { counted: Workout; isOwn: boolean } | undefined {
    const before = this.#runningBefore[deviceType];
    if (!before || now - before.moment >= mayGoOnMs) return undefined;
    return { counted: before.counted, isOwn: before.userId === this.user.userData.peek().userId };
  }

  /**
   * Workouts that a device did alone and goes on keeping. True when the backend needs none of them any more: only then may
   * the device forget them. Those that come again are skipped.
   */
  async uploadStored(requests: readonly AddPushUpsRequest[]) {
    const { userId } = this.user.userData.peek();
    if (userId === null) return false;
    const brought = requests.map((request) => ({ userId, isStored: true, request }));
    // Perhaps for somebody else, who was signed in when the device brought it first.
    const isWaiting = (one: UnsentWorkout) =>
      this.#outbox.unsent.some((other) => deviceAndDate(other) === deviceAndDate(one));
    for (const workout of brought) {
      if (!this.#settled.includes(nameOf(workout)) && !isWaiting(workout)) this.#outbox.note(workout);
    }
    await this.sendUnsent();
    return !brought.some(isWaiting);
  }

  /** When the backend has answered to all that is on its way */
  whenAnswered = () => this.#outbox.whenAnswered();

  /** For whenever it may work again: the connection is back, or someone has signed in. */
  sendUnsent = () => this.#outbox.sendUnsent();

  forget = (userId: number) => this.#outbox.forget(userId);

  #remember = (workout: UnsentWorkout) => {
    if (workout.isStored) this.#settled = [...this.#settled, nameOf(workout)].slice(-rememberedWorkouts);
  };

  /** What is noted by itself, or sent, is no longer left to the next start. */
  #settleRunning(deviceType: string) {
    const running = this.#running[deviceType];
    if (!running?.rest) return;
    this.#running = { ...this.#running, [deviceType]: { ...running, rest: null } };
    void this.storage.saveObj('running_workouts', this.#running); // At once: the next start would file it again.
  }

  /** A page that was in the background hears hundreds of reports at once: those that come during a write share the next. */
  async #saveRunning(deviceType: string, workout: RunningWorkouts[string]) {
    this.#running = { ...this.#running, [deviceType]: workout };
    if (this.#isSaving) return;
    this.#isSaving = true;
    for (let saved; saved !== this.#running;) {
      saved = this.#running;
      await this.storage.saveObj('running_workouts', saved);
    }
    this.#isSaving = false;
  }
}
