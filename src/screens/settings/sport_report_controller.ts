import { signal } from '@preact/signals';
import type { RedeemNet } from '../../backend/redeem_net';
import type { Navigator } from '../../platform/navigator';
import type { UserStore } from '../../stores/user_store';
import { splitKeys, sportPreferences } from './sport_preferences';

export class SportReportController {
  /** How many courses fit the person, or all if none does. Undefined until they are there. */
  readonly matchCount = signal<number | undefined>(undefined);

  constructor(
    private readonly user: Pick<UserStore, 'userData'>,
    private readonly classroom: Pick<RedeemNet, 'courses'>,
    private readonly navigator: Navigator,
    private readonly showHomeTab: () => void,
  ) {}

  async onInit() {
    const liked = splitKeys(this.user.userData.value.sportPref);
    const keywords = sportPreferences.filter(({ key }) => liked.includes(key)).flatMap((sport) => sport.keywords);
    const reply = await this.classroom.courses();
    if (!reply.ok) return;
    const matching = reply.data.filter(({ categoryNames }) => {
      const categories = categoryNames.toLowerCase();
      return keywords.some((keyword) => categories.includes(keyword));
    });
    this.matchCount.value = matching.length || reply.data.length;
  }

  home = () => {
    const open = this.navigator.stack.value.map(({ name }) => name);
    this.showHomeTab();
    this.navigator.backTo(open.includes('/main-page') ? '/main-page' : open[0]!);
  };
}
