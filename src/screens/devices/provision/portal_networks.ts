import { signal } from '@preact/signals';
import type { SoftApProvisionClient } from '../../../devices/softap_provision_client';
import { looksLike5g, type SoftApWifiNetwork } from '../../../devices/softap_wifi_network';
import { translate } from '../../../l10n/translate';
import { showToast } from '../../../ui/toast';

/** The networks that the bike sees, and those that it knows */
export class PortalNetworks {
  /** Only those that it can join */
  readonly portalAps = signal<SoftApWifiNetwork[]>([]);
  readonly portalSupports5g = signal(false);
  /** It joins the first one by itself. */
  readonly savedSsids = signal<string[]>([]);

  constructor(
    private readonly client: Pick<SoftApProvisionClient, 'scan' | 'listSaved' | 'deleteSaved' | 'setDefaultSaved'>,
  ) {}

  /** Fails when the bike doesn't answer. */
  async load() {
    const { support5g, aps } = await this.client.scan();
    this.savedSsids.value = await this.client.listSaved();
    this.portalSupports5g.value = support5g;
    this.portalAps.value = support5g ? aps : aps.filter((network) => !looksLike5g(network));
    if (!this.portalAps.peek().length) showToast(translate('softApEmptyApList'));
  }

  async deleteSaved(index: number) {
    await this.client.deleteSaved(index);
    this.savedSsids.value = await this.client.listSaved();
  }

  async setDefaultSaved(index: number) {
    await this.client.setDefaultSaved(index);
    this.savedSsids.value = await this.client.listSaved();
    showToast(translate('softApSetDefaultDone'));
  }
}
