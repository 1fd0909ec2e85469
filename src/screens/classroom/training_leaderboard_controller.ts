import { computed, signal } from '@preact/signals';
import type { LeaderboardMetric, RedeemNet } from '../../backend/redeem_net';
import type { UserStore } from '../../stores/user_store';
import { PageData, silently } from '../shared/page_data';
import { type LeaderboardRow, userIdOf } from './leaderboard_rows';

export class TrainingLeaderboardController {
  /** 1, 7 or 30 */
  readonly days = signal(7);
  readonly metric = signal<LeaderboardMetric>('kcal');
  /** The best first */
  readonly rows = new PageData<LeaderboardRow[]>(
    () => this.net.trainingLeaderboard(this.days.peek(), this.metric.peek()),
    silently,
  );
  /** Where the person stands, from 1; 0 without a place. */
  readonly myRank = computed(() => (this.rows.data.value ?? []).findIndex(this.isMe) + 1);

  constructor(
    private readonly net: Pick<RedeemNet, 'trainingLeaderboard'>,
    private readonly user: Pick<UserStore, 'userId'>,
  ) {}

  load = () => this.rows.loadAnother();
  onInit = this.load;
  onClose = () => this.rows.onClose();

  isMe = (row: LeaderboardRow) => this.user.userId !== null && userIdOf(row) === String(this.user.userId);

  setDays = (days: number) => {
    if (days === this.days.value) return;
    this.days.value = days;
    void this.load();
  };

  setMetric = (metric: LeaderboardMetric) => {
    if (metric === this.metric.value) return;
    this.metric.value = metric;
    void this.load();
  };
}
