import { HomeNet } from '../backend/home_net';
import { within } from '../platform/clock';
import { settings } from '../platform/settings';
import { webAppInstaller } from '../platform/web/app_installer';
import { webClock } from '../platform/web/clock';
import { Renewal, type NewestVersion } from '../screens/shared/renewal';
import { UpdateOffer } from '../screens/shared/update_offer';
import { isOutdated, isReloaded } from './new_version';
import { services } from './services';
import { packages } from './upgrade';

/** New versions come as packages where something can install them. Else the web app renews itself. */
export function newVersions() {
  const net = new HomeNet(services.client);
  return webAppInstaller
    ? new UpdateOffer(net, services.navigator, packages(webAppInstaller), settings.version)
    : new Renewal(net, services.navigator, newestVersion, settings.version);
}

/** Afterwards people go on with what they have, while the browser fetches the rest. */
const patienceMs = 30_000;

const newestVersion: NewestVersion = {
  isJustLoaded: isReloaded,

  async isOther() {
    const registration = await navigator.serviceWorker?.getRegistration();
    if (!registration) return false; // Then each start brings the newest.
    try {
      await registration.update();
      return !!(registration.installing ?? registration.waiting) || (await isOutdated());
    } catch {
      return undefined;
    }
  },

  async start() {
    const registration = await navigator.serviceWorker?.getRegistration();
    const coming = registration?.installing ?? registration?.waiting;
    if (coming) await within(webClock, patienceMs, settled(coming));
    if (!(await isOutdated())) return;
    location.reload();
    await new Promise(() => {});
  },
};

/** Whether it works now, or something kept it from that. */
const settled = (worker: ServiceWorker) =>
  new Promise<void>((resolve) => {
    worker.onstatechange = () => void (/activated|redundant/.test(worker.state) && resolve());
  });
