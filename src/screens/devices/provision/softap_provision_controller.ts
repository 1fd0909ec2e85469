import { computed, signal } from '@preact/signals';
import type { WifiProvisionStatus } from '../../../devices/device_texts';
import type { SoftApNetworkBinder } from '../../../devices/softap_network_binder';
import {
  hotspotName,
  SoftApSubmitException,
  type SoftApProvisionClient,
} from '../../../devices/softap_provision_client';
import { looksLike5gName, type SoftApWifiNetwork } from '../../../devices/softap_wifi_network';
import { translate, translateWithParams, type MessageKey } from '../../../l10n/translate';
import type { AppLifecycle } from '../../../platform/app_lifecycle';
import { wait, type Clock } from '../../../platform/clock';
import { guarded, logError } from '../../../platform/log';
import type { Navigator, Route } from '../../../platform/navigator';
import { settings } from '../../../platform/settings';
import type { PhoneWifi } from '../../../platform/softap_network_channel';
import { showToast } from '../../../ui/toast';
import { OneAtATime } from '../../shared/one_at_a_time';
import { reconnectAndWaitWifiOnline, type Bike } from './bike_online_check';
import { HotspotWatch } from './hotspot_watch';
import { PortalNetworks } from './portal_networks';

declare module '../../../platform/navigator' {
  interface RouteMap {
    /** True when the bike got its Wi-Fi and the person was done. */
    '/softap_provision': {
      in: {
        /** Then it is connected again afterwards. */
        alreadyBound: boolean;
        mac: string;
        deviceCategory: string;
        deviceName: string;
        wifiStatus: WifiProvisionStatus;
      };
      out: boolean;
    };
  }
}

/** Name the Wi-Fi at home, join the bike's hotspot, choose out of what the bike sees if that failed, done. */
export type SoftApPhase = 'credentials' | 'guide' | 'portal' | 'done';

const shownWhenAcceptedMs = 4000;

/** For the texts that name the bike's hotspot */
export const hotspot = { hint: hotspotName, password: settings.hotspotPassword };

interface Needs {
  bike: Bike;
  client: SoftApProvisionClient;
  binder: SoftApNetworkBinder;
  phone: PhoneWifi;
  lifecycle: AppLifecycle;
  navigator: Navigator;
  clock: Clock;
}

/** Brings a bike into the Wi-Fi at home: over the bike's own hotspot, where a page of the bike takes name and password. */
export class SoftApProvisionController {
  readonly deviceName;
  readonly wifiStatus;
  readonly phase = signal<SoftApPhase>('credentials');
  readonly ssid = signal('');
  readonly password = signal('');
  /** What will be submitted */
  readonly chosenSsid = signal('');
  readonly errorText = signal('');
  readonly phoneAps = signal<SoftApWifiNetwork[]>([]);
  readonly phoneCurrentSsid = signal('');
  readonly canScan;
  readonly portal;
  /** Where people can see to it themselves, if the app is kept from talking to the bike. */
  readonly portalAddress;

  readonly #scanning = new OneAtATime();
  readonly phoneScanning = this.#scanning.isBusy;
  readonly #work = new OneAtATime();
  readonly busy = this.#work.isBusy;

  /** Such a bike keeps its hotspot off until it has forgotten its Wi-Fi. */
  readonly isConfigured = computed(() => ['configuredNotConnected', 'connected'].includes(this.wifiStatus.value));
  readonly canConfirmCredentials = computed(() => this.ssid.value.trim() !== '');

  readonly #watch;
  /** The hotspot is being looked for. */
  readonly watching;
  readonly #onlineCheck = new OneAtATime();
  readonly #life = new AbortController();

  constructor(
    private readonly route: Route<'/softap_provision'>,
    private readonly needs: Needs,
  ) {
    this.deviceName = route.arguments.deviceName;
    this.wifiStatus = signal(route.arguments.wifiStatus);
    this.canScan = needs.phone.canScan;
    this.portalAddress = needs.phone.portalAddress;
    this.portal = new PortalNetworks(needs.client);
    this.#watch = new HotspotWatch(needs, (error) => (this.errorText.value = textWithError('softApScanFailed', error)));
    this.watching = this.#watch.watching;
  }

  onInit() {
    const ends = [
      // Back from the phone's settings: the person may have joined the hotspot there.
      this.needs.lifecycle.isInForeground.subscribe((isInForeground) => {
        if (isInForeground && this.watching.peek()) void this.#watchHotspot();
      }),
      // The bike may still be answering as the page opens. Without that, one would wait for a hotspot that stays off.
      this.needs.bike.wifiStatus.subscribe((status) => {
        if (this.wifiStatus.peek() === 'unknown') this.wifiStatus.value = status;
      }),
    ];
    for (const end of ends) this.#life.signal.addEventListener('abort', end);
    if (this.isConfigured.peek()) this.phase.value = 'guide';
    else void this.scanPhoneWifi();
  }

  onClose() {
    this.#life.abort();
    this.#watch.stop();
    this.needs.bike.isProvisioning = false;
    void this.needs.binder.unbind();
  }

  scanPhoneWifi = () =>
    this.#scanning.run(async () => {
      const { phone, binder } = this.needs;
      this.errorText.value = '';
      if (!phone.canScan || !(await this.#mayLookForNetworks())) return;
      const { aps, currentSsid } = await binder.scanNearbyWifi();
      if (this.#isClosed) return;
      this.phoneCurrentSsid.value = currentSsid;
      this.phoneAps.value = aps.filter(({ ssid }) => ssid.trim() && !isHotspot(ssid));
      if (!this.canConfirmCredentials.peek() && !isHotspot(currentSsid)) this.ssid.value = currentSsid;
      if (!this.phoneAps.peek().length) showToast(translate('softApPhoneScanEmpty'));
    });

  selectPhoneAp = ({ ssid, authmode }: SoftApWifiNetwork) => {
    this.ssid.value = this.chosenSsid.value = ssid;
    if (authmode === 0) this.password.value = '';
  };

  confirmCredentials = () => {
    if (!this.canConfirmCredentials.peek()) return showToast(translate('softApSsidRequired'));
    this.chosenSsid.value = this.ssid.peek().trim();
    this.#warnOf5g();
    this.errorText.value = '';
    this.phase.value = 'guide';
    void this.#beginWatchHotspot();
  };

  editCredentials = () => {
    this.#watch.stop();
    this.phase.value = 'credentials';
    void this.scanPhoneWifi();
  };

  openWifiSettings = async () => {
    if (!this.watching.peek()) await this.#beginWatchHotspot();
    const isOpen = await guarded('SoftAP open wifi settings', () => this.needs.phone.openSettings());
    if (!isOpen) showToast(translateWithParams('softApConnectHotspotManual', hotspot));
  };

  submit = async () => {
    const chosen = this.portal.portalAps.peek().find(({ ssid }) => ssid === this.chosenSsid.peek());
    if (chosen && chosen.authmode !== 0 && !this.password.peek()) return showToast(translate('softApPasswordRequired'));
    await this.#run(() => this.#submitPrepared());
  };

  rescan = () =>
    this.#run(async () => {
      this.errorText.value = '';
      await this.#loadPortal();
    });

  deleteSaved = (index: number) => this.#changeSaved(() => this.portal.deleteSaved(index));
  setDefaultSaved = (index: number) => this.#changeSaved(() => this.portal.setDefaultSaved(index));

  clearWifiForReprovision = async () => {
    const { bike, navigator } = this.needs;
    if (!bike.isConnect) return showToast(translate('factoryResetNeedConnect'));
    const isSure = await navigator.push('KoBottomComfirmDialog', {
      title: translate('softApClearWifiTitle'),
      content: translateWithParams('softApClearWifiConfirm', hotspot),
      confirm: translate('factoryResetConfirm'),
    });
    if (isSure && !this.#isClosed) await this.#run(() => this.#clearWifi());
  };

  finish = () => {
    this.route.close(true);
    if (this.needs.bike.wifiStatus.peek() !== 'connected') this.#checkOnline();
  };

  get #isClosed() {
    return this.#life.signal.aborted;
  }

  /** One thing at a time. Whatever ends in the guide waits for the hotspot again. */
  async #run(work: () => Promise<unknown>) {
    await this.#work.run(work);
    if (!this.#isClosed) await this.#beginWatchHotspot();
  }

  async #beginWatchHotspot() {
    if (this.phase.peek() !== 'guide' || this.isConfigured.peek() || this.busy.peek()) return;
    if (!(await this.#mayLookForNetworks())) return;
    await this.#disconnectBle();
    if (!this.#isClosed && this.phase.peek() === 'guide') void this.#watchHotspot();
  }

  async #watchHotspot() {
    if (await this.#watch.find()) await this.#run(() => this.#onSoftApReady());
  }

  /** The phone is about to leave for the hotspot, and the bike with it. That is no lost connection. */
  async #disconnectBle() {
    const { bike, clock } = this.needs;
    bike.isProvisioning = true;
    const { isConnect } = bike;
    bike.disconnect(); // It may also be on its way back.
    if (isConnect) await wait(clock, 300);
  }

  async #mayLookForNetworks() {
    try {
      const isAllowed = await this.needs.phone.askForLocation();
      if (!isAllowed && !this.#isClosed) this.#tell(translate('softApNeedLocation'));
      return isAllowed && !this.#isClosed;
    } catch (error) {
      logError('SoftAP location permission', error);
      this.errorText.value = textWithError('softApPhoneScanFailed', error);
      return false;
    }
  }

  async #onSoftApReady() {
    this.#warnOf5g();
    showToast(translate('softApAutoSubmitting'));
    await this.#submitPrepared();
  }

  async #submitPrepared() {
    const { client, binder, clock } = this.needs;
    this.errorText.value = '';
    showToast(translate('softApSubmittingCreds'));
    try {
      await client.submit(this.chosenSsid.peek(), this.password.peek());
    } catch (error) {
      if (this.#isClosed) return void binder.unbind(); // It was bound again meanwhile.
      logError('SoftAP submit failed', error);
      this.#tell(submitErrorMessage(error));
      if (!(await this.#loadPortal())) this.phase.value = 'guide';
      return;
    }
    await client.exitConfigMode();
    await binder.unbind();
    this.phase.value = 'done';
    showToast(translate('softApCredsAccepted'));
    await wait(clock, shownWhenAcceptedMs);
    this.#checkOnline();
  }

  /** False when the bike doesn't answer any more. */
  async #loadPortal() {
    try {
      await this.portal.load();
      this.phase.value = 'portal';
      return true;
    } catch (error) {
      logError('SoftAP scan failed', error);
      if (!this.#isClosed) this.#tell(textWithError('softApScanFailed', error));
      return false;
    }
  }

  #changeSaved(change: () => Promise<void>) {
    return this.#work.run(() => guarded('SoftAP saved networks', change));
  }

  async #clearWifi() {
    const { bike } = this.needs;
    this.errorText.value = '';
    bike.isProvisioning = true;
    const isCleared = await bike.clearWifiProvision(false);
    if (this.#isClosed) return;
    if (!isCleared) {
      bike.isProvisioning = false;
      return showToast(translate('factoryResetFailed'));
    }
    this.wifiStatus.value = 'notProvisioned';
    showToast(translateWithParams('softApAfterClearWifi', hotspot));
    if (this.canConfirmCredentials.peek()) return;
    this.phase.value = 'credentials';
    void this.scanPhoneWifi();
  }

  #checkOnline() {
    if (!this.route.arguments.alreadyBound) return;
    void this.#onlineCheck.run(() => reconnectAndWaitWifiOnline(this.needs.bike, this.needs.clock));
  }

  #warnOf5g() {
    if (looksLike5gName(this.chosenSsid.peek())) showToast(translate('softApNeed24gWifi'));
  }

  #tell(text: string) {
    this.errorText.value = text;
    showToast(text);
  }
}

const isHotspot = (ssid: string) => ssid.trim().toLowerCase().startsWith(hotspotName.toLowerCase());

const textWithError = (key: MessageKey, error: unknown) =>
  translateWithParams(key, { error: error instanceof Error ? error.message : String(error) });

const submitErrorMessage = (error: unknown) =>
  error instanceof SoftApSubmitException && error.message === 'wifi_connect_failed'
    ? translate('softApSubmitWifiConnectFailed')
    : textWithError('softApSubmitFailed', error);
