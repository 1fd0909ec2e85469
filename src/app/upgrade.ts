import { signal } from '@preact/signals';
import type { AppInstaller } from '../platform/app_installer';
import { hashedWrite } from '../platform/hashed_write';
import { webClock } from '../platform/web/clock';
import { webFiles } from '../platform/web/files';
import { webNotifications } from '../platform/web/notifications';
import type { NotificationUpgradeService } from '../stores/notification_upgrade_service';
import { services } from './services';

/** There as soon as someone asked for an upgrade: most runs never need its code. */
export const upgrade = signal<NotificationUpgradeService | undefined>(undefined);

export const packages = (installer: AppInstaller) => ({
  isDownloading: () => upgrade.value?.isDownloading ?? false,

  async installOrDownload(address: string, version: string) {
    const { NotificationUpgradeService } = await import('../stores/notification_upgrade_service');
    upgrade.value ??= new NotificationUpgradeService({
      app: services.app,
      notifications: webNotifications,
      files: webFiles,
      write: hashedWrite(webFiles.write),
      fetch: (...request) => fetch(...request),
      clock: webClock,
      navigator: services.navigator,
      installer,
    });
    await upgrade.value.installOrDownload(address, version);
  },
});
