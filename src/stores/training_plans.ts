import * as z from 'zod/mini';
import type { RedeemNet } from '../backend/redeem_net';
import type { RxPlan } from '../backend/redeem_plans';
import type { Reply } from '../backend/reply';
import type { StorageService } from '../platform/storage_service';

export interface KnownPlans {
  plans: RxPlan[];
  /** With its days: the plan that people chose last, or the first one when that is no longer under way. */
  current: RxPlan | null;
}

/** Several plans may be under way. All pages show the same one as the current. */
export class TrainingPlans {
  constructor(
    private readonly net: Pick<RedeemNet, 'plans' | 'planDetail'>,
    private readonly storage: Pick<StorageService, 'get' | 'save'>,
  ) {}

  choose({ id }: RxPlan) {
    void this.storage.save('chosen_plan', id);
  }

  async load(): Promise<Reply<KnownPlans>> {
    const plans = await this.net.plans();
    if (!plans.ok) return plans;
    const underWay = plans.data.filter(({ active }) => active);
    const chosenId = this.storage.get('chosen_plan', z.int());
    const chosen = underWay.find(({ id }) => id === chosenId) ?? underWay[0];
    const detail: Reply<RxPlan | null> = chosen ? await this.net.planDetail(chosen.id) : { ok: true, data: null };
    return detail.ok ? { ok: true, data: { plans: plans.data, current: detail.data } } : detail;
  }
}
