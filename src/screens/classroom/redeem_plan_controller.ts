import type { RedeemNet } from '../../backend/redeem_net';
import type { RxPlan, RxPlanDay } from '../../backend/redeem_plans';
import type { Reply } from '../../backend/reply';
import type { Clock } from '../../platform/clock';
import { localDay } from '../../platform/local_time';
import type { Navigator } from '../../platform/navigator';
import type { KnownPlans, TrainingPlans } from '../../stores/training_plans';
import type { LoginQuestion } from '../shared/login_question';
import { OneAtATime } from '../shared/one_at_a_time';
import { PageData } from '../shared/page_data';
import { showFailure } from '../shared/show_failure';

export interface PlanOverview extends KnownPlans {
  /** When the backend counted the days: its "today" and the week that is drawn belong together. */
  countedAt: number;
}

const minuteMs = 60_000;

export class RedeemPlanController {
  readonly overview = new PageData<PlanOverview>(() => this.#ask());
  readonly #change = new OneAtATime();
  #endWatch = () => {};

  constructor(
    private readonly net: Pick<RedeemNet, 'joinPlan' | 'checkinPlan'>,
    private readonly plans: Pick<TrainingPlans, 'choose' | 'load'>,
    private readonly login: Pick<LoginQuestion, 'requireLoginThen'>,
    private readonly navigator: Navigator,
    private readonly clock: Clock,
  ) {}

  load = () => this.overview.load();

  onInit = () => {
    this.#endWatch = this.clock.every(minuteMs, this.#turnDay);
    return this.load();
  };

  onClose = () => {
    this.#endWatch();
    this.overview.onClose();
  };

  show = (plan: RxPlan) => {
    this.plans.choose(plan);
    return this.load();
  };

  join = (plan: RxPlan) => this.#run(plan, () => this.net.joinPlan(plan.id));
  checkIn = (plan: RxPlan, { dayNo }: RxPlanDay) => this.#run(plan, () => this.net.checkinPlan(plan.id, dayNo));

  /** Whoever trains the day's course has done the day: that is for the backend to see. */
  start = ({ courseCode }: RxPlanDay) =>
    this.login.requireLoginThen(async () => {
      await this.navigator.push('/redeem_course', { courseCode });
      await this.load();
    });

  /** People leave the app here after their training, and come back the next day. */
  readonly #turnDay = () => {
    const { countedAt } = this.overview.data.peek() ?? {};
    if (countedAt !== undefined && localDay(countedAt) !== localDay(this.clock.now())) void this.overview.loadAnother();
  };

  #run = (plan: RxPlan, change: () => Promise<Reply<unknown>>) =>
    this.login.requireLoginThen(() =>
      this.#change.run(async () => {
        const reply = await change();
        if (reply.ok) await this.show(plan);
        else showFailure(reply);
      }),
    );

  async #ask(): Promise<Reply<PlanOverview>> {
    const known = await this.plans.load();
    return known.ok ? { ok: true, data: { ...known.data, countedAt: this.clock.now() } } : known;
  }
}
