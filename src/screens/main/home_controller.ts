import { computed, signal, type ReadonlySignal } from '@preact/signals';
import type { HomeNet } from '../../backend/home_net';
import type { ProfileNet } from '../../backend/profile_net';
import type { RedeemNet } from '../../backend/redeem_net';
import type { Reply } from '../../backend/reply';
import { translate } from '../../l10n/translate';
import type { Broadcast } from '../../platform/broadcast';
import type { Clock } from '../../platform/clock';
import type { Connectivity } from '../../platform/connectivity';
import { localDay } from '../../platform/local_time';
import type { Navigator, RouteName } from '../../platform/navigator';
import type { Notifications } from '../../platform/notifications';
import { roundHalfAway } from '../../platform/rounding';
import { whenTrue } from '../../platform/when_true';
import type { AppStore } from '../../stores/app_store';
import type { ClassroomReports } from '../../stores/classroom_reports';
import type { TrainingPlans } from '../../stores/training_plans';
import type { UserStore } from '../../stores/user_store';
import { showToast } from '../../ui/toast';
import { PageData, silently } from '../shared/page_data';
import type { UpdateOffer } from '../shared/update_offer';
import { allowNotifications } from './allow_notifications';
import type { StepCounter } from './step_counter';
import { trainingFigures } from './training_figures';

interface Needs {
  user: UserStore;
  app: Pick<AppStore, 'isFirstUseNotification' | 'saveIsFirstUseNotification' | 'saveEnableNotification'>;
  home: Pick<HomeNet, 'index'>;
  classroom: Pick<RedeemNet, 'discover'>;
  plans: Pick<TrainingPlans, 'load'>;
  reports: Pick<ClassroomReports, 'all' | 'load'>;
  /** A report has reached the classroom. */
  reportTaken: Pick<Broadcast<void>, 'subscribe'>;
  profile: Pick<ProfileNet, 'queryBodyWeight' | 'queryInitialBodyWeight'>;
  notifications: Pick<Notifications, 'ask'>;
  navigator: Navigator;
  connectivity: Connectivity;
  clock: Clock;
  /** Newcomers first say who they are: a question below their form would go unseen. */
  mayAsk: ReadonlySignal<boolean>;
  /** Its tab is the chosen one. */
  isChosen: ReadonlySignal<boolean>;
}

/** Whoever leaves one of these may have trained, deleted a report or chosen another plan. */
const changingPages: readonly RouteName[] = [
  '/redeem_plan',
  '/redeem_training_report',
  '/redeem_course',
  '/pose_comparison',
  '/training_settlement',
  '/posture_baseline',
];

const minuteMs = 60_000;

/** What the home tab shows, and what people are asked when the app starts. */
export class HomeController {
  readonly #plan = new PageData(() => this.#ofMember(null, () => this.needs.plans.load()), silently);
  readonly #reports = new PageData(() => this.needs.reports.load(), silently);
  readonly #discovered = new PageData(() => this.needs.classroom.discover(), silently);
  readonly #weights = new PageData(() => this.#askWeights(), silently);

  /** The moment that plan and figures are shown for */
  readonly now = signal(0);
  readonly currentPlan = computed(() => this.#plan.data.value?.current ?? undefined);
  /** Nobody who has a plan is to read that there is none, before it has arrived or when it doesn't. */
  readonly planState: PageData<unknown>['state'] = this.#plan.state;
  /** Undefined until the reports are there: those that the phone knows, until the classroom has answered. */
  readonly figures = computed(() => {
    const reports = this.needs.reports.all.value;
    return reports && trainingFigures(reports, this.now.value);
  });
  readonly intro = computed(() => {
    const sent = this.#discovered.data.value?.intro;
    const tags = [translate('pointTracking'), translate('introMotionMatch'), translate('renownedCourses')];
    return {
      eyebrow: sent?.eyebrow || 'AI INTRO',
      title: sent?.title || translate('introTitle'),
      features: sent?.features || translate('introFeatures'),
      tags: sent?.tags.length ? sent.tags : tags,
      coverUrl: sent?.coverUrl ?? '',
      videoUrl: sent?.videoUrl ?? '',
    };
  });
  /** Whole kg since the first weighing */
  readonly subtracted = computed(() => {
    const { initWeight, currentWeight } = this.needs.user;
    if (initWeight.value < 0 || currentWeight.value <= 0) return '--';
    return String(Math.max(0, roundHalfAway(initWeight.value - currentWeight.value)));
  });

  readonly #life = new AbortController();

  constructor(
    private readonly needs: Needs,
    readonly steps: StepCounter,
    private readonly newVersions: Pick<UpdateOffer, 'upgrade'>,
  ) {}

  onInit() {
    const { user, home, navigator, clock, connectivity, reportTaken, isChosen } = this.needs;
    if (user.sessionAbandoned) return this.onClose();
    this.now.value = clock.now();
    void home.index();

    const observer = {
      closed: ({ name }: { name: RouteName }) => void (changingPages.includes(name) && this.#reload()),
    };
    navigator.observers.add(observer);
    const ends = [
      // The page itself closes later, and a step in between would be stored for whoever signs in next.
      user.onLogout(this.onClose),
      clock.every(minuteMs, this.#turnDay),
      () => navigator.observers.delete(observer),
      reportTaken.subscribe(this.#countLate),
      connectivity.isOnline.subscribe((isOnline) => void (isOnline && this.#loadAll())),
      isChosen.subscribe((chosen) => void (chosen && this.loadMissing())),
    ];
    this.#life.signal.addEventListener('abort', () => ends.forEach((end) => end()));
  }

  async onReady() {
    if (this.#life.signal.aborted) return;
    this.steps.initStepData();
    await whenTrue(this.needs.mayAsk, this.#life.signal);
    if (this.#life.signal.aborted) return;
    await this.#askPermissions();
    // Earlier, it would come up over a question, under a finger that is about to answer.
    if (!this.#life.signal.aborted) void this.newVersions.upgrade(this.#life.signal, this.needs.mayAsk);
  }

  onClose = () => {
    this.#life.abort();
    this.steps.onClose();
    for (const data of [this.#plan, this.#reports, this.#discovered, this.#weights]) data.onClose();
  };

  /** After a failure, or a first weighing. That the backend is well again, unlike a connection, nobody tells. */
  loadMissing = () => {
    const { initWeight, currentWeight } = this.needs.user;
    const hasJustBegun = this.#weights.state.peek() === 'shown' && currentWeight.peek() > 0 && initWeight.peek() < 0;
    const parts = [this.#plan, this.#reports, this.#discovered, this.#weights];
    if (hasJustBegun || parts.some(({ state }) => state.peek() === 'failed')) this.#loadAll();
  };

  /** One after the other. Pulling a question down says no to it. */
  async #askPermissions() {
    const { app, navigator, notifications } = this.needs;
    if (app.isFirstUseNotification.value) {
      app.saveIsFirstUseNotification();
      const agrees = await navigator.push('KoBottomComfirmDialog', {
        title: translate('notificationPermissionRequest'),
        content: translate('notificationPermissionDesc'),
        confirm: translate('agree'),
        cancel: translate('refuse'),
      });
      if (agrees && (await allowNotifications(app, notifications, this.#life.signal)))
        showToast(translate('notificationPermissionSuccess'));
    }
    if (!this.#life.signal.aborted) await this.steps.checkStepPermission();
  }

  #loadAll() {
    void this.#weights.load();
    void this.#discovered.load();
    this.#reload();
  }

  #reload() {
    if (this.#isAnotherDay) {
      this.steps.turnDay();
      this.#plan.data.value = undefined; // Its task for today was yesterday's.
    }
    this.now.value = this.needs.clock.now();
    void this.#reports.load();
    void this.#plan.load();
  }

  get #isAnotherDay() {
    return localDay(this.needs.clock.now()) !== localDay(this.now.value);
  }

  /** Without a connection, a report arrives long after the page of its training was left. */
  readonly #countLate = () => {
    const isStillThere = this.needs.navigator.stack.value.some(({ name }) => changingPages.includes(name));
    if (!isStillThere) this.#reload();
  };

  /** The app may stay open for days. */
  readonly #turnDay = () => {
    if (this.#isAnotherDay) this.#reload();
  };

  /** What arrives is kept with the person. */
  async #askWeights(): Promise<Reply<unknown>> {
    const { user, profile } = this.needs;
    if (user.userId === null) return { ok: true, data: null };
    const shown = user.currentWeight.peek();
    const [initial, current] = await Promise.all([
      profile.queryInitialBodyWeight(user.userId),
      profile.queryBodyWeight(user.userId),
    ]);
    if (!initial.ok) return initial;
    if (!current.ok || this.#life.signal.aborted || !current.data?.length) return current;
    const kg = (text = '') => (text.trim() && Number.isFinite(Number(text)) ? Number(text) : undefined);
    const currentKg = kg(current.data[0]?.bodyWeight);
    const initialKg = kg(initial.data?.[0]?.bodyWeight);
    const isOutdated = user.currentWeight.peek() !== shown; // A weighing has arrived after the question.
    if (currentKg !== undefined && !isOutdated) user.saveCurrentWeight(currentKg);
    if (initialKg !== undefined) user.saveInitWeight(initialKg);
    return current;
  }

  /** Guests have neither plans nor reports. */
  async #ofMember<T>(none: T, ask: () => Promise<Reply<T>>): Promise<Reply<T>> {
    return this.needs.user.isGuestOrUnavailable ? { ok: true, data: none } : ask();
  }
}
