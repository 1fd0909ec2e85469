import type { ReadonlySignal } from '@preact/signals';
import type { HomeNet } from '../../backend/home_net';
import { translate } from '../../l10n/translate';
import { guarded } from '../../platform/log';
import type { Navigator } from '../../platform/navigator';
import { whenTrue } from '../../platform/when_true';
import { showToast } from '../../ui/toast';
import { OneAtATime } from './one_at_a_time';

export interface NewestVersion {
  /** After a reload. A demand must not begin another: while a release spreads, servers may tell of old and new by turns. */
  isJustLoaded: boolean;
  /** Whether it is another than the running one. Undefined when that can't be told. */
  isOther(): Promise<boolean | undefined>;
  /** Starts it in place of the running one. Resolves only when it can't be had. */
  start(): Promise<void>;
}

const yes = '是';

/**
 * Web apps renew themselves: a new version is there with one of the next starts. This brings it at once where the maker
 * demands it, or people ask for it. The packages that the backend lists are for phones that can install them.
 */
export class Renewal {
  readonly #checking = new OneAtATime();

  constructor(
    private readonly net: Pick<HomeNet, 'upgrade'>,
    private readonly navigator: Navigator,
    private readonly newest: NewestVersion,
    private readonly ownVersion: string,
  ) {}

  /** When the app starts. Where there is nothing newer, a demand for it keeps nobody out. */
  async upgrade(life: AbortSignal, mayAsk: ReadonlySignal<boolean>) {
    if (this.newest.isJustLoaded) return;
    const reply = await this.net.upgrade(this.ownVersion);
    const listed = reply.ok ? reply.data : null;
    const isDemanded = listed?.showTip === yes && listed.mandatoryUpgrade === yes;
    if (!isDemanded || listed.version === this.ownVersion || !(await this.newest.isOther())) return;
    await whenTrue(mayAsk, life);
    await this.#start();
  }

  async check(life: AbortSignal) {
    await this.#checking.run(async () => {
      const isOther = await this.newest.isOther();
      if (life.aborted) return;
      if (!isOther) return showToast(translate(isOther === false ? 'itsLastestVersion' : 'networkUnreachable'));
      const isWanted = await this.navigator.push('KoBottomComfirmDialog', {
        title: translate('checkForUpdates'),
        content: translate('newVersionDetected'),
        confirm: translate('updateNow'),
        cancel: translate('notUpdate'),
      });
      if (isWanted) await this.#start();
    });
  }

  async #start() {
    const wait = new AbortController();
    void this.navigator.push('KoWaitDialog', { title: translate('updating'), life: wait.signal });
    await guarded('new version', () => this.newest.start()); // Nobody can close the sign of waiting.
    wait.abort();
    showToast(translate('downloadFailed'));
  }
}
