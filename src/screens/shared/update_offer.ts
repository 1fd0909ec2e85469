import type { ReadonlySignal } from '@preact/signals';
import type { HomeNet, UpGradeData } from '../../backend/home_net';
import { translate, translateWithParams } from '../../l10n/translate';
import type { Navigator } from '../../platform/navigator';
import { whenTrue } from '../../platform/when_true';
import { showToast } from '../../ui/toast';
import { OneAtATime } from './one_at_a_time';

interface Installer {
  isDownloading(): boolean;
  installOrDownload(address: string, version: string): Promise<void>;
}

const yes = '是';

/** Tells people of a new version of the app. Any other than the running one counts as new. */
export class UpdateOffer {
  readonly #checking = new OneAtATime();
  readonly #installation = new OneAtATime();

  constructor(
    private readonly net: Pick<HomeNet, 'upgrade'>,
    private readonly navigator: Navigator,
    private readonly installer: Installer,
    private readonly ownVersion: string,
  ) {}

  /**
   * When the app starts: they hear only of what the maker wants them to, and not before they may be asked. An answer that
   * comes late would cover a training that has begun meanwhile.
   */
  async upgrade(life: AbortSignal, mayAsk: ReadonlySignal<boolean>) {
    if (this.#isUnderWay()) return;
    const newest = await this.#findNew(life);
    if (newest?.showTip !== yes) return;
    await whenTrue(mayAsk, life);
    await this.#offer(newest, newest.mandatoryUpgrade === yes);
  }

  /** They have asked for it: they get an answer, and nothing is demanded of them. */
  async check(life: AbortSignal) {
    if (this.#isUnderWay()) return;
    await this.#checking.run(async () => {
      const newest = await this.#findNew(life);
      if (newest === null) showToast(translate('itsLastestVersion'));
      if (newest) await this.#offer(newest, false);
    });
  }

  /** Null when there is nothing new, undefined when that can't be told. */
  async #findNew(life: AbortSignal) {
    const reply = await this.net.upgrade(this.ownVersion);
    if (!reply.ok || life.aborted) return undefined;
    return reply.data?.version === this.ownVersion ? null : reply.data;
  }

  async #offer(data: UpGradeData, isDemanded: boolean) {
    if (!this.#isUnderWay() && (await this.#ask(data, isDemanded))) await this.#install(data);
  }

  /** An update that is demanded keeps the app covered: a web page can't end it. */
  #ask(data: UpGradeData, isDemanded: boolean) {
    return this.navigator.push('KoBottomComfirmDialog', {
      title: translate('checkForUpdates'),
      content: translateWithParams('updateOffer', { version: data.version, content: data.updateContent }),
      confirm: translate('updateNow'),
      cancel: translate('notUpdate'),
      refuses: isDemanded ? ['back', 'drag'] : [],
      accept: (isConfirmed) => {
        if (!isDemanded) return true;
        if (isConfirmed) void this.#install(data);
        else showToast(translate('updateDemanded'));
        return false;
      },
    });
  }

  #install = ({ upgradePackage, version }: UpGradeData) =>
    this.#installation.run(() => this.installer.installOrDownload(upgradePackage, version));

  #isUnderWay() {
    const isDownloading = this.installer.isDownloading();
    if (isDownloading) showToast(`${translate('downloading')}…`);
    return isDownloading;
  }
}
