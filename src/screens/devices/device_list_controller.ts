import type { DeviceModel } from '../../backend/device_model';
import type { DevicesService } from '../../devices/devices_service';
import type { DevicesStore } from '../../devices/devices_store';
import { translate } from '../../l10n/translate';
import { logDebug } from '../../platform/log';
import type { Navigator } from '../../platform/navigator';
import { askToUnbind } from './device_questions';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/main-page/device-list-page': object;
  }
}

export class DeviceListController {
  constructor(
    private readonly store: Pick<DevicesStore, 'unBindDevice'>,
    private readonly service: Pick<DevicesService, 'toBindPage'>,
    private readonly navigator: Navigator,
  ) {}

  jumpToBind(row: DeviceModel) {
    logDebug('jump to bind:', JSON.stringify(row));
    void this.service.toBindPage(row);
  }

  async unbind({ id, deviceCategory }: DeviceModel) {
    const isSure = await askToUnbind(this.navigator, translate('comfirmUnbind'));
    if (isSure) void this.store.unBindDevice({ id, deviceCategory });
  }
}
