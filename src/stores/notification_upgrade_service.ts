import { signal } from '@preact/signals';
import { translate, translateWithParams } from '../l10n/translate';
import { installApk, type AppInstaller } from '../platform/app_installer';
import { isRecent, wait, type Clock } from '../platform/clock';
import type { Files } from '../platform/files';
import type { HashedWrite } from '../platform/hashed_write';
import { logError } from '../platform/log';
import type { Navigator } from '../platform/navigator';
import type { NotificationChannel, Notifications } from '../platform/notifications';
import { safeAddress } from '../platform/safe_address';
import { showToast } from '../ui/toast';
import type { AppStore } from './app_store';
import { remainingText, speedText } from './download_progress';
import { isLocalPackageReady, metaPathFor, metaText } from './local_package';

const savePath = 'Download/update.apk';
const notificationId = 999; // One for the whole upgrade: each takes the place of the last.
const refreshMs = 500;
const shownAfterEndMs = 2000;

const channels = {
  progress: {
    id: 'download_progress',
    name: '下载进度',
    description: '显示应用更新下载进度',
    importance: 'low',
    isAudible: false,
  },
  complete: {
    id: 'download_complete',
    name: '下载完成',
    description: '显示应用更新下载完成',
    importance: 'high',
    isAudible: true,
  },
  error: {
    id: 'download_error',
    name: '下载错误',
    description: '显示应用更新下载错误',
    importance: 'high',
    isAudible: true,
  },
} satisfies Record<string, NotificationChannel>;

type UpgradeHudPhase = 'idle' | 'downloading' | 'installing' | 'failed';

interface Needs {
  app: Pick<AppStore, 'enableNotification' | 'saveEnableNotification'>;
  notifications: Notifications;
  files: Files;
  write: HashedWrite;
  fetch: typeof fetch;
  clock: Clock;
  navigator: Navigator;
  installer: AppInstaller;
}

/** Brings a new version of the app to the phone and hands it to the installer. */
export class NotificationUpgradeService {
  readonly hudPhase = signal<UpgradeHudPhase>('idle');
  /** From 0 to 1 */
  readonly hudProgress = signal(0);
  #wasAsked = false;

  constructor(private readonly needs: Needs) {}

  get isDownloading() {
    return this.hudPhase.value === 'downloading';
  }

  async installOrDownload(address: string, version: string) {
    const { navigator, files } = this.needs;
    if (this.isDownloading) return showToast(`${translate('downloading')}…`);
    const safe = safeAddress(address);
    if (!safe) return showToast(translate('downloadFailed'));

    if (await isLocalPackageReady(this.needs, savePath, safe)) {
      const installsNow = await navigator.push('KoBottomComfirmDialog', {
        title: translate('packageReady'),
        content: translateWithParams('packageReadyTip', { version }),
        confirm: translate('installNow'),
        cancel: translate('downloadAgain'),
      });
      if (installsNow === undefined) return;
      if (installsNow) return this.#install();
      await Promise.all([files.remove(savePath), files.remove(metaPathFor(savePath))]);
    }
    if (await this.#download(safe)) await this.#install();
  }

  async #install() {
    this.#setHud('installing', 1);
    showToast(translate('beginUpgrade'));
    try {
      if ((await installApk(this.needs.installer, savePath)) === 'foreign') showToast(translate('packageForeign'));
    } finally {
      await this.#hideLater();
    }
  }

  /** Answers whether the whole package is there now. */
  async #download(address: string) {
    if (this.isDownloading) return false;
    this.#setHud('downloading', 0);
    const mayNotify = await this.#ensureCanNotify().catch(() => false); // The badge shows it all the same.
    const notify = mayNotify ? this.needs.notifications : undefined;
    try {
      await this.#fetchPackage(address, notify);
      void notify?.show({
        id: notificationId,
        channel: channels.complete,
        title: translate('downloadComplete'),
        text: translate('beginUpgrade'),
      });
      return true;
    } catch (error) {
      logError('UpgradeDownload', error);
      this.#setHud('failed', this.hudProgress.value);
      const text = translate('downloadFailed');
      void notify?.show({ id: notificationId, channel: channels.error, title: text, text });
      showToast(text);
      void this.#hideLater();
      return false;
    }
  }

  async #fetchPackage(address: string, notify: Notifications | undefined) {
    const { clock, files, write } = this.needs;
    const start = clock.now();
    const response = await this.needs.fetch(address, { referrerPolicy: 'no-referrer' });
    if (!response.ok || !response.body) throw new Error(`Status ${response.status}`);
    const total = Number(response.headers.get('content-length')) || 0;

    let shownPercent = -1;
    let shownAt = -Infinity;
    const showProgress = (received: number) => {
      const fraction = total > 0 ? Math.min(1, received / total) : 0;
      const percent = Math.trunc(fraction * 100);
      this.#setHud('downloading', fraction);
      const now = clock.now();
      if (!notify || (percent === shownPercent && isRecent(clock, shownAt, refreshMs))) return;
      [shownAt, shownPercent] = [now, percent];
      void notify.show({
        id: notificationId,
        channel: channels.progress,
        title: `${translate('downloading')} ${percent}%`,
        text: `${speedText(received, now - start)} | ${remainingText(received, total, now - start)}`,
        isOngoing: true,
        progress: percent,
      });
    };
    showProgress(0);
    const { bytes } = await write(savePath, response.body as ReadableStream<Uint8Array<ArrayBuffer>>, showProgress);
    if (total > 0 && bytes !== total) {
      await files.remove(savePath);
      throw new Error(`${bytes} of ${total} bytes`);
    }
    // Written last, so that a download that broke off never looks ready.
    await files.write(metaPathFor(savePath), new Blob([metaText(address, bytes)]));
  }

  /** Asks at most once in a run. Without permission the badge alone shows how far it is. */
  async #ensureCanNotify() {
    const { app, notifications } = this.needs;
    if (!(await notifications.isAllowed())) {
      if (this.#wasAsked) return false;
      this.#wasAsked = true;
      if ((await notifications.ask()) !== 'allowed') return false;
    }
    if (!app.enableNotification.value) app.saveEnableNotification(true);
    return true;
  }

  #setHud(phase: UpgradeHudPhase, progress: number) {
    this.hudPhase.value = phase;
    this.hudProgress.value = progress;
  }

  async #hideLater() {
    await wait(this.needs.clock, shownAfterEndMs);
    if (!this.isDownloading) this.#setHud('idle', 0);
  }
}
