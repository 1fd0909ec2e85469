import type { LoginResponse } from '../../backend/login_response';
import type { ProfileNet, UpdatePersonalInformationRequest } from '../../backend/profile_net';
import { isUntold, type Reply } from '../../backend/reply';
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

/** Neither an answer nor a refusal has come. */
const hasFailed = (reply: Reply<unknown> | undefined) => !!reply && !reply.ok && !isUntold(reply);

const within = (lowest: number, highest: number) => (value: number) => clamp(value, lowest, highest);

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
  readonly #load = new AbortController();
  /** What the account has answered, or that it didn't */
  #heard: Promise<Reply<unknown> | undefined> = Promise.resolve(undefined);
  #isClosed = false;

  constructor(
    private readonly account: Account,
    private readonly onSaved: () => void,
  ) {
    const { currentWeight, userData } = account.user;
    this.#learnWeight(currentWeight.value);
    this.goal = new Answer(this.weight.known, within(30, 200));
    this.#learn(userData.value);
  }

  async onInit() {
    this.#heard = this.#ask();
    await this.#heard;
  }

  async #ask() {
    const { user, net } = this.account;
    if (user.userId === null) return undefined;
    const profile = await net.queryPersonalInformation(user.userId);
    if (this.#load.signal.aborted) return undefined;
    if (profile.ok) {
      const record = profile.data?.[0];
      // The phone may know them all the same, from an earlier save that never got through.
      for (const field of ['sex', 'age', 'height'] as const) this[field].isMissing = !record?.[field];
      if (record) {
        this.#learn(record);
        this.#remember(record);
      }
    }

    const weights = await net.queryBodyWeight(user.userId);
    if (this.#load.signal.aborted) return undefined;
    if (!weights.ok) return weights;
    const kg = Number(weights.data?.[0]?.bodyWeight);
    if (this.#learnWeight(kg)) user.saveCurrentWeight(kg);
    // One that only the phone knows is most likely a scale's, and on its way already.
    this.weight.isMissing = this.weight.isGuess.value;
    return profile;
  }

  onClose() {
    this.#isClosed = true;
    this.#load.abort();
  }

  save = () =>
    this.saving.run(async () => {
      if (!(await this.#mayConfirm())) return;
      this.#load.abort(); // What is still on its way is older than what is saved now.
      const { profile } = this.account;
      const saved = await profile.updatePersonalInformation(this.#request());
      // It is filed as a weighing of today: what the account has already must not pass for one.
      const isWeighed = saved.ok && this.weight.isNews;
      const reply = isWeighed ? await profile.updateCurrentWeight(this.weight.now.value) : saved;
      if (!reply.ok) showFailure(reply);
      else if (!this.#isClosed) this.onSaved();
    });

  /**
   * Whoever leaves guesses as they are confirms them. They are filed only if the account has nothing better, so it must have
   * answered first.
   */
  async #mayConfirm() {
    const { user } = this.account;
    if (![this.sex, this.age, this.height, this.weight].some(({ isGuess }) => isGuess.value)) return true;
    const { userId } = user;
    if (hasFailed(await this.#heard)) this.#heard = this.#ask();
    return !hasFailed(await this.#heard) && user.userId === userId;
  }

  #request(): UpdatePersonalInformationRequest {
    const { sex, age, height, goal, likes, slots, minutes } = this;
    const textOf = ({ isNews, now }: Pick<Answer<unknown>, 'isNews' | 'now'>) => (isNews ? String(now.value) : '');
    return {
      sex: textOf(sex),
      age: textOf(age),
      height: textOf(height),
      goalBodyWeight: goal.isGuess.value ? '' : String(goal.now.value),
      sportPref: likes.now.value.toSorted().join(','),
      sportTime: slots.now.value.toSorted().join(','),
      sportMinutes: String(minutes.now.value ?? ''),
    };
  }

  #learn(record: LoginResponse) {
    const { sex, sportPref, sportTime } = record;
    const minutes = wholeNumberIn(record.sportMinutes);
    this.sex.learn(sex === '男' || sex === '女' ? sex : undefined);
    this.age.learn(wholeNumberIn(record.age));
    this.height.learn(wholeNumberIn(record.height));
    this.goal.learn(wholeNumberIn(record.goalBodyWeight));
    this.likes.learn(sportPref ? splitKeys(sportPref) : undefined);
    this.slots.learn(sportTime ? splitKeys(sportTime) : undefined);
    this.minutes.learn(minutes && minutesOffered.includes(minutes) ? minutes : undefined);
  }

  #learnWeight(kg: number) {
    const isKnown = kg > 0;
    if (isKnown) this.weight.learn(roundHalfAway(kg));
    return isKnown;
  }

  /** For the rest of this run, so that the app reckons with what the account says. The next change stores it. */
  #remember(record: LoginResponse) {
    const { userData } = this.account.user;
    const told = fields.filter((field) => record[field]).map((field) => [field, record[field]]);
    userData.value = { ...userData.value, ...Object.fromEntries(told) };
  }
}
