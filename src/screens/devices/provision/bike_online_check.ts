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
  | 'isGivenUp'
  | 'reconnect'
  | 'disconnect'
  | 'resyncFromDevice'
  | 'clearWifiProvision'
>;

const attempts = 30;

/** Connects the bike again and waits until it is in its Wi-Fi. Goes on after the page has closed, as long as the bike is bound. */
export async function reconnectAndWaitWifiOnline(bike: Bike, clock: Clock) {
  bike.isGivenUp = false;
  /** Until people end the connection, or unbind it */
  const isWanted = () => bike.deviceModel.peek().isBind && !bike.isGivenUp;
  const isOnline = () => bike.wifiStatus.peek() === 'connected';
  await wait(clock, 500);
  if (!isWanted()) return;
  showToast(translate('softApWaitingOnline'));
  if (!bike.isConnect) bike.reconnect();

  for (let attempt = 0; attempt < attempts; attempt++) {
    await wait(clock, 2000);
    if (!isWanted()) return;
    if (bike.isConnect) {
      bike.resyncFromDevice();
      await wait(clock, 900);
      if (isOnline()) break;
    } else if (attempt % 3 === 0) bike.reconnect();
  }
  if (!isWanted()) return;
  const isKnown = bike.wifiStatus.peek() === 'configuredNotConnected';
  showToast(
    translate(isOnline() ? 'softApWifiOnline' : isKnown ? 'softApWifiNotOnlineYet' : 'softApWifiStatusUnknown'),
  );
}
