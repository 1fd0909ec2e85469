import { computed, signal } from '@preact/signals';
import * as z from 'zod/mini';
import { translate, translateWithParams } from '../../l10n/translate';
import type { Clock } from '../../platform/clock';
import { localDay } from '../../platform/local_time';
import { logDebug } from '../../platform/log';
import type { Navigator } from '../../platform/navigator';
import type { Pedometer, PedometerAccess } from '../../platform/pedometer';
import type { StorageService } from '../../platform/storage_service';
import type { NotificationService } from '../../stores/notification_service';
import { usualStepGoal, type UserStore } from '../../stores/user_store';
import { showToast } from '../../ui/toast';

const metresPerStep = 0.7;
const kcalPerKm = 60 * 1.036; // Of someone who weighs 60 kg

interface Needs {
  storage: StorageService;
  pedometer: Pedometer;
  notification: Pick<NotificationService, 'sendByid'>;
  navigator: Navigator;
  user: Pick<UserStore, 'userData'>;
  clock: Clock;
}

/** The steps of today. They are kept between runs, and those of earlier days too. */
export class StepCounter {
  readonly todaySteps = signal(0);
  /** Undefined until the phone has told. */
  readonly stepPermission = signal<PedometerAccess | undefined>(undefined);
  readonly goal = computed(() => {
    const goal = Number(this.needs.user.userData.value.goalStepCount);
    return goal > 0 ? goal : usualStepGoal;
  });
  readonly progress = computed(() => Math.min(1, this.todaySteps.value / this.goal.value));
  readonly distanceKmStr = computed(() => this.#estimate(1));
  readonly calorieStr = computed(() => this.#estimate(kcalPerKm));

  /** The pedometer's count with which today began; 0 before the first one. */
  #lastTotalSteps = 0;
  #isCounting = false;
  readonly #life = new AbortController();

  constructor(private readonly needs: Needs) {}

  get todayDateStr() {
    return localDay(this.needs.clock.now());
  }

  initStepData() {
    const { storage } = this.needs;
    this.#lastTotalSteps = storage.get('LAST_TOTAL_STEPS', z.int()) ?? 0;
    this.todaySteps.value = storage.get('TODAY_STEPS', z.int()) ?? 0;
    this.turnDay();
  }

  /** Puts yesterday's steps away, if today has none of its own yet. */
  turnDay() {
    const date = this.needs.storage.get('LAST_STEP_DATE', z.string());
    if (date === this.todayDateStr || this.#life.signal.aborted) return;
    if (date && this.todaySteps.value > 0) this.#saveYesterdayStep(date, this.todaySteps.value);
    this.#lastTotalSteps = 0;
    this.todaySteps.value = 0;
    this.#saveStepData();
  }

  /** Asks a person once. Later they can ask by themselves, where the steps would stand. Resolves once they have answered. */
  async checkStepPermission() {
    const { pedometer, storage } = this.needs;
    const access = await pedometer.access();
    if (this.#life.signal.aborted) return;
    this.stepPermission.value = access;
    if (access === 'allowed') this.#initPedometer();
    if (access !== 'refused' || storage.get('was_asked_for_steps', z.boolean())) return;
    void storage.save('was_asked_for_steps', true);
    await this.requestStepPermission();
  }

  requestStepPermission = async () => {
    const agrees = await this.needs.navigator.push('KoBottomComfirmDialog', {
      title: translate('permissionRequestLetter'),
      content: `${translate('stroragePermissionTip')}\n\n•${translate('saveExercise')}\n•${translate('stepCountStatisics')}\n\n${translate('countsOnScreen')}`,
      confirm: translate('agree'),
      cancel: translate('refuse'),
    });
    if (!agrees || this.#life.signal.aborted) return;
    const access = await this.needs.pedometer.ask();
    if (this.#life.signal.aborted) return;
    this.stepPermission.value = access;
    if (access === 'allowed') this.#initPedometer();
    if (access === 'refused') showToast(translate('sensorRefused'));
  };

  onClose() {
    this.#life.abort();
  }

  #initPedometer() {
    if (this.#isCounting) return;
    this.#isCounting = true;
    this.needs.pedometer.watch(this.#count, this.#life.signal);
  }

  readonly #count = (total: number) => {
    this.turnDay();
    const isRestarted = total < this.#lastTotalSteps;
    if (this.#lastTotalSteps === 0 || isRestarted) this.#lastTotalSteps = total;
    this.todaySteps.value = total - this.#lastTotalSteps;
    logDebug('步数', `累计 ${total}, 今日 ${this.todaySteps.value}`);
    this.#saveStepData();
    this.needs.notification.sendByid(
      translateWithParams('stepNotificationTitle', { count: this.todaySteps.value }),
      translateWithParams('stepNotificationText', { km: this.distanceKmStr.value, kcal: this.calorieStr.value }),
    );
  };

  #saveStepData() {
    const { storage } = this.needs;
    void storage.save('LAST_STEP_DATE', this.todayDateStr);
    void storage.save('LAST_TOTAL_STEPS', this.#lastTotalSteps);
    void storage.save('TODAY_STEPS', this.todaySteps.value);
  }

  #saveYesterdayStep(date: string, steps: number) {
    const { storage } = this.needs;
    const history = storage.getObj('STEP_HISTORY', z.record(z.string(), z.int())) ?? {};
    void storage.saveObj('STEP_HISTORY', { ...history, [date]: steps });
  }

  #estimate(perKm: number) {
    const km = (this.todaySteps.value * metresPerStep) / 1000;
    return km === 0 ? '--' : (km * perKm).toFixed(1);
  }
}
