import type { SmartBikeController } from '../../../devices/kinds/smart_bike_controller';
import { translate } from '../../../l10n/translate';
import { wait, type Clock } from '../../../platform/clock';
import { showToast } from '../../../ui/toast';

export type Bike = Pick<
  SmartBikeController,
  | 'deviceModel'
  | 'isConnect'
  | 'isProvisioning'
  | 'wifiStatus'
  | 'link'
  | 'reconnect'
  | 'disconnect'
  | 'resyncFromDevice'
  | 'clearWifiProvision'
>;

const attempts = 30;

/** Connects the bike again and waits until it is in its Wi-Fi. Goes on after the page has closed, as long as the bike is bound. */
export async function reconnectAndWaitWifiOnline(bike: Bike, clock: Clock) {
  const isBound = () => bike.deviceModel.peek().isBind;
  const isOnline = () => bike.wifiStatus.peek() === 'connected';
  await wait(clock, 500);
  if (!isBound()) return;
  showToast(translate('softApWaitingOnline'));
  if (!bike.isConnect) void bike.link();

  for (let attempt = 0; attempt < attempts; attempt++) {
    await wait(clock, 2000);
    if (!isBound()) return;
    if (bike.isConnect) {
      bike.resyncFromDevice();
      await wait(clock, 900);
      if (isOnline()) break;
    } else if (attempt % 3 === 0) bike.reconnect();
  }
  if (!isBound()) return;
  const isKnown = bike.wifiStatus.peek() === 'configuredNotConnected';
  showToast(
    translate(isOnline() ? 'softApWifiOnline' : isKnown ? 'softApWifiNotOnlineYet' : 'softApWifiStatusUnknown'),
  );
}
