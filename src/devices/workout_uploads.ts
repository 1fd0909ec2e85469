import * as z from 'zod/mini';
import type { AddPushUpsRequest, HistoryNet } from '../backend/history_net';
import type { Reply } from '../backend/reply';
import type { StorageService } from '../platform/storage_service';
import type { UserStore } from '../stores/user_store';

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
});
type UnsentWorkout = z.infer<typeof unsentWorkout>;

const notes = z.object({ unsent: z.array(unsentWorkout), settled: z.array(text) });
type Notes = z.infer<typeof notes>;

/** So many of the workouts that devices bring again are recognised. */
const rememberedWorkouts = 500;
const nameOf = ({ userId, request }: Pick<UnsentWorkout, 'userId' | 'request'>) =>
  `${userId} ${request.deviceType} ${request.todayDate}`;

/** The backend has said yes or no: asking again would change nothing, or count it twice. */
const isSettled = (reply: Reply<unknown>) => reply.ok || reply.why === 'refused';

/**
 * Brings workouts to the backend. Each is noted on the phone first, with its date and whose it is, and stays there until the
 * backend has taken or refused it.
 */
export class WorkoutUploads {
  #notes: Notes;
  readonly #underWay = new Set<UnsentWorkout>();
  /** Whoever is signed in, or was last: a logout ends connections, and a workout under way is still that person's. */
  #userId: number | null = null;

  constructor(
    private readonly net: Pick<HistoryNet, 'addPushUps'>,
    private readonly storage: StorageService,
    private readonly user: Pick<UserStore, 'userData'>,
  ) {
    this.#notes = storage.getObj('unsent_workouts', notes) ?? { unsent: [], settled: [] };
    user.userData.subscribe(({ userId }) => (this.#userId = userId ?? this.#userId));
  }

  async upload(request: AddPushUpsRequest) {
    if (this.#userId === null) return;
    const workout = this.#note({ userId: this.#userId, isStored: false, request });
    if (this.user.userData.peek().userId === workout.userId) await this.#send(workout);
  }

  /**
   * Workouts that a device did alone and goes on keeping. True when the backend needs none of them any more: only then may
   * the device forget them. Those that come again are skipped.
   */
  async uploadStored(requests: readonly AddPushUpsRequest[]) {
    const { userId } = this.user.userData.peek();
    if (userId === null) return false;
    const outcomes = requests.map(async (request) => {
      const name = nameOf({ userId, request });
      if (this.#notes.settled.includes(name)) return true;
      const known = this.#notes.unsent.find((workout) => nameOf(workout) === name);
      if (known && this.#underWay.has(known)) return false;
      return isSettled(await this.#send(known ?? this.#note({ userId, isStored: true, request })));
    });
    return (await Promise.all(outcomes)).every(Boolean);
  }

  /** For whenever it may work again: the connection is back, or someone has signed in. */
  async sendUnsent() {
    const { userId } = this.user.userData.peek();
    for (const workout of this.#notes.unsent) {
      const isWaiting = this.#notes.unsent.includes(workout) && !this.#underWay.has(workout);
      if (workout.userId !== userId || !isWaiting) continue;
      const reply = await this.#send(workout);
      if (!reply.ok && ['offline', 'sessionEnded'].includes(reply.why)) return; // The others would fare no better.
    }
  }

  #note(workout: UnsentWorkout) {
    this.#save({ unsent: [...this.#notes.unsent, workout] });
    return workout;
  }

  async #send(workout: UnsentWorkout) {
    this.#underWay.add(workout);
    const reply = await this.net.addPushUps(workout.request);
    this.#underWay.delete(workout);
    if (isSettled(reply)) {
      const settled = workout.isStored ? [...this.#notes.settled, nameOf(workout)] : this.#notes.settled;
      this.#save({
        unsent: this.#notes.unsent.filter((one) => one !== workout),
        settled: settled.slice(-rememberedWorkouts),
      });
    }
    return reply;
  }

  #save(changes: Partial<Notes>) {
    this.#notes = { ...this.#notes, ...changes };
    void this.storage.saveObj('unsent_workouts', this.#notes);
  }
}
