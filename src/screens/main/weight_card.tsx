import { translate, type MessageKey } from '../../l10n/translate';
import { roundHalfAway } from '../../platform/rounding';
import type { UserStore } from '../../stores/user_store';
import { dp } from '../../ui/dp';
import { SemicircleProgressView } from '../../ui/progress_ring';
import { DarkCard } from '../shared/cards';
import css from './weight_card.module.css';

/** How far someone is on the way to the weight they want to have. */
export const WeightCard = ({ user, subtracted }: { user: UserStore; subtracted: string }) => (
  <DarkCard class={css.card}>
    <h2>{translate('bodyManagement')}</h2>
    <Weight kg={user.currentWeight.value} label="curtent" />
    <div class={css.way}>
      <SemicircleProgressView
        progress={user.getSubtractedWeightPer() / 100}
        strokeWidth={dp(38)}
        backgroundColor="rgb(255 255 255 / 22%)"
        progressColor="#fff"
      />
      <p>
        {translate('subtracted')} {subtracted}
      </p>
    </div>
    <Weight kg={Number(user.userData.value.goalBodyWeight)} label="goalInKg" />
    <footer>{translate('unitIsKg')}</footer>
  </DarkCard>
);

const Weight = ({ kg, label }: { kg: number; label: MessageKey }) => (
  <p class={css.weight} data-known={kg > 0}>
    <b>{kg > 0 ? roundHalfAway(kg, 1) : '--'}</b>
    {translate(label)}
  </p>
);
