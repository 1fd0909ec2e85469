import type { HomeNet, UpGradeData } from '../../backend/home_net';
import { translate, translateWithParams } from '../../l10n/translate';
import type { Navigator } from '../../platform/navigator';
import { showToast } from '../../ui/toast';
import { OneAtATime } from '../shared/one_at_a_time';

interface Installer {
  isDownloading(): boolean;
  installOrDownload(address: string, version: string): Promise<void>;
}

const yes = '是';

/** Tells people of a new version of the app when it starts. */
export class UpdateOffer {
  readonly #installation = new OneAtATime();

  constructor(
    private readonly net: Pick<HomeNet, 'upgrade'>,
    private readonly navigator: Navigator,
    private readonly installer: Installer,
    private readonly ownVersion: string,
  ) {}

  async upgrade(life: AbortSignal) {
    if (this.#isUnderWay()) return;
    const reply = await this.net.upgrade(this.ownVersion);
    if (!reply.ok || !reply.data || life.aborted) return;
    const { version, showTip } = reply.data;
    if (version === this.ownVersion || showTip !== yes || this.#isUnderWay()) return;
    if (await this.#ask(reply.data)) await this.#install(reply.data);
  }

  /** An update that is demanded keeps the app covered: a browser can't end it. */
  #ask(data: UpGradeData) {
    const isDemanded = data.mandatoryUpgrade === yes;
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
