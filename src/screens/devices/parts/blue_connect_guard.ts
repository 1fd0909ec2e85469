import type { BaseDeiviceController } from '../../../devices/base_deivice_controller';
import type { KoBuleManager } from '../../../devices/ko_bule_manager';
import { translate } from '../../../l10n/translate';
import type { Navigator, Route } from '../../../platform/navigator';

/**
 * Watches over the connection of an open device page: one that is lost and doesn't come back by itself opens a sheet, which
 * goes when it is back. Whoever has moved on to another page hears of it when they return.
 */
export class BlueConnectGuard {
  #sheet?: Route;
  #ends: (() => void)[] = [];

  constructor(
    private readonly device: Pick<
      BaseDeiviceController,
      'deviceState' | 'isProvisioning' | 'isGivenUp' | 'isReconnecting' | 'link' | 'reconnect' | 'giveUp'
    >,
    private readonly manager: Pick<KoBuleManager, 'bleEnvController'>,
    private readonly navigator: Navigator,
    private readonly page: Pick<Route, 'isCovered'>,
  ) {}

  onInit() {
    let isFirst = true; // How the page finds the device is no news.
    let isNews = false;
    const tell = () => {
      if (!isNews || this.#isMeant || this.page.isCovered.peek()) return;
      isNews = false;
      void this.#showBleError();
    };
    this.#ends = [
      this.device.deviceState.subscribe((state) => {
        if (state !== 'DISCONNECTED') this.#closeSheet();
        isNews = state === 'DISCONNECTED' && !isFirst && !this.device.isReconnecting;
        isFirst = false;
        tell();
      }),
      this.page.isCovered.subscribe(tell),
      this.manager.bleEnvController.subscribe((isOn) => {
        if (isOn && this.device.deviceState.peek() === 'DISCONNECTED' && !this.#isMeant) this.device.reconnect();
      }),
    ];
  }

  onClose() {
    for (const end of this.#ends) end();
    this.#closeSheet();
  }

  /** It is disconnected because someone wants it so. */
  get #isMeant() {
    return this.device.isProvisioning || this.device.isGivenUp;
  }

  async #showBleError() {
    if (this.#sheet) return;
    const advice = [translate('comfirmDeviceStatus'), translate('keepDeviceDistance'), translate('closeAppElsewhere')];
    const answer = this.navigator.push('KoBottomComfirmDialog', {
      title: translate('conectionFailed'),
      content: [`${translate('tryFollowing')}：`, ...advice.map((text, index) => `${index + 1}.${text}`)].join('\n'),
      confirm: translate('reconnect'),
      cancel: translate('disconnectDevice'),
    });
    const sheet = this.navigator.top.peek()!;
    sheet.refuses.add('drag');
    this.#sheet = sheet;
    const wantsToReconnect = await answer;
    if (this.#sheet === sheet) this.#sheet = undefined;
    if (wantsToReconnect) void this.device.link();
    if (wantsToReconnect === false) this.device.giveUp();
  }

  #closeSheet() {
    this.#sheet?.close();
    this.#sheet = undefined;
  }
}
