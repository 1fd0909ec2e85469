import { noUser, type LoginResponse } from '../../backend/login_response';
import type { ProfileNet, UpdatePersonalInformationRequest } from '../../backend/profile_net';
import { isCutOff, sessionEnded, type Reply } from '../../backend/reply';
import { Newest } from '../../platform/newest';
import { clamp, wholeNumberIn } from '../../platform/numbers';
import { roundHalfAway } from '../../platform/rounding';
import type { ProfileStore } from '../../stores/profile_store';
import type { UserStore } from '../../stores/user_store';
import { OneAtATime } from '../shared/one_at_a_time';
import { showFailure } from '../shared/show_failure';
import { Answer } from './answer';
import { splitKeys } from './sport_preferences';

export type Sex = '男' | '女';

export const minutesOffered = [15, 30, 45, 60];

interface Account {
  user: Pick<UserStore, 'userId' | 'userData' | 'currentWeight' | 'saveCurrentWeight'>;
  profile: Pick<ProfileStore, 'updatePersonalInformation' | 'updateCurrentWeight'>;
  net: Pick<ProfileNet, 'queryPersonalInformation' | 'queryBodyWeight'>;
}

/** Of an account's record, what the form is about */
const fields = ['sex', 'age', 'height', 'goalBodyWeight', 'sportPref', 'sportTime', 'sportMinutes'] as const;

/** Nobody is 0 years old: that stands where an account knows nothing. */
const known = (measure = 0) => (measure > 0 ? roundHalfAway(measure) : undefined);

/** People of 75 stay 75, and someone of 225 cm may become 224, whatever is offered to others. */
const within =
  (lowest: number, highest: number) =>
  (value: number, before = lowest) =>
    clamp(value, Math.min(lowest, before), Math.max(highest, before));

/** What people are and how they like to train, from what phone and account know of it to what they save. */
export class SportProfileFormController {
  readonly sex = new Answer<Sex>('男');
  /** Years */
  readonly age = new Answer(28, within(18, 60));
  /** cm */
  readonly height = new Answer(175, within(120, 220));
  /** kg, as is the goal */
  readonly weight = new Answer(74, within(30, 200));
  readonly goal;
  readonly likes = new Answer<readonly string[]>([]);
  readonly slots = new Answer<readonly string[]>([]);
  readonly minutes = new Answer<number | undefined>(undefined);

  readonly saving = new OneAtATime();
  readonly #loads = new Newest();
  /** The account has said all that it knows. */
  #isHeard = false;
  #isClosed = false;

  constructor(
    private readonly account: Account,
    private readonly onSaved: () => void,
  ) {
    const { currentWeight, userData } = account.user;
    this.weight.learn(known(currentWeight.value));
    this.goal = new Answer(this.weight.now.value, within(30, 200));
    this.#learn(userData.value);
  }

  onInit = () => this.#load();

  onClose() {
    this.#isClosed = true;
    this.#loads.cancel();
  }

  /** What people have set stands on the phone at once, whatever the backend answers. */
  save = () =>
    this.saving.run(async () => {
      const { user, profile } = this.account;
      this.#loads.cancel(); // What is still on its way is older than what is saved now.
      if (this.weight.state === 'new') user.saveCurrentWeight(this.weight.now.value);
      let saved = await profile.updatePersonalInformation(this.#request());
      if (saved.ok && !this.#isHeard) {
        // What people left as it is may be better known there, or have stood only here since a save that failed. If the
        // account can't say, they go on without.
        const heard = await this.#load();
        saved = isCutOff(heard) ? heard : await profile.updatePersonalInformation(this.#request());
      }
      // It is filed as a weighing of today: what the account has already must not pass for one.
      const isWeighed = saved.ok && this.weight.state === 'new';
      const reply = isWeighed ? await profile.updateCurrentWeight(this.weight.now.value) : saved;
      if (!reply.ok) showFailure(reply);
      else if (!this.#isClosed) this.onSaved();
    });

  /** Asks the account what it knows. */
  async #load(): Promise<Reply<unknown>> {
    const { user, net } = this.account;
    const { userId } = user;
    if (userId === null) return sessionEnded();
    const turn = this.#loads.begin();
    const profile = await net.queryPersonalInformation(userId);
    if (isCutOff(profile)) return profile;
    if (profile.ok && !turn.aborted) {
      const record = profile.data?.[0] ?? noUser;
      this.#learn(record, true);
      this.#remember(record);
    }
    const weights = await net.queryBodyWeight(userId);
    if (weights.ok && !turn.aborted) {
      const kg = Number(weights.data?.[0]?.bodyWeight);
      if (kg > 0 && this.weight.state !== 'new') user.saveCurrentWeight(kg);
      this.weight.learn(known(kg), true);
      this.#isHeard = profile.ok;
    }
    return weights;
  }

  #request(): UpdatePersonalInformationRequest {
    const { sex, age, height, goal, likes, slots, minutes } = this;
    const ifNew = ({ state, now }: Pick<Answer<unknown>, 'state' | 'now'>) =>
      state === 'new' ? String(now.value) : '';
    return {
      sex: ifNew(sex),
      age: ifNew(age),
      height: ifNew(height),
      goalBodyWeight: goal.state === 'guessed' ? '' : String(goal.now.value),
      sportPref: likes.now.value.toSorted().join(','),
      sportTime: slots.now.value.toSorted().join(','),
      sportMinutes: String(minutes.now.value ?? ''),
    };
  }

  #learn(record: LoginResponse, isFromAccount = false) {
    const { sex, sportPref, sportTime } = record;
    const minutes = wholeNumberIn(record.sportMinutes);
    this.sex.learn(sex === '男' || sex === '女' ? sex : undefined, isFromAccount);
    this.age.learn(known(wholeNumberIn(record.age)), isFromAccount);
    this.height.learn(known(wholeNumberIn(record.height)), isFromAccount);
    this.goal.learn(known(wholeNumberIn(record.goalBodyWeight)));
    this.likes.learn(sportPref ? splitKeys(sportPref) : undefined);
    this.slots.learn(sportTime ? splitKeys(sportTime) : undefined);
    this.minutes.learn(minutes && minutesOffered.includes(minutes) ? minutes : undefined);
  }

  /** For the rest of this run, so that the app reckons with what the account says. The next change stores it. */
  #remember(record: LoginResponse) {
    const { userData } = this.account.user;
    const told = fields.filter((field) => record[field]).map((field) => [field, record[field]]);
    userData.value = { ...userData.value, ...Object.fromEntries(told) };
  }
}
