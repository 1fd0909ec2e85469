import type { DeviceModel } from '../../backend/device_model';
import { nameOf } from '../../devices/device_texts';
import type { DevicesStore } from '../../devices/devices_store';
import { translate } from '../../l10n/translate';
import type { Navigator, Route } from '../../platform/navigator';
import { showLoading } from '../../ui/loading';
import { showToast } from '../../ui/toast';
import { checkSymbol } from '../shared/input_checks';

/** What the pages about bound devices ask before they change something */

export const askToUnbind = (navigator: Navigator, confirm = translate('comfirm')) =>
  navigator.push('KoBottomComfirmDialog', {
    title: translate('unbind'),
    content: translate('clearDeviceDataTip'),
    confirm,
  });

/** An empty name is allowed: the kind's own is shown then. */
export async function renameDevice(
  navigator: Navigator,
  store: Pick<DevicesStore, 'updateDeviceName'>,
  device: DeviceModel,
) {
  const text = nameOf(device);
  const name = await navigator.push('KoInputDialog', {
    title: translate('modifyDeviceName'),
    hint: translate('enterDeviceNameTip'),
    text,
    maxLength: 30,
    accept: (typed) => {
      const isFine = checkSymbol(typed);
      if (!isFine) showToast(translate('enterCorrectDeviceName'));
      return isFine;
    },
  });
  if (name !== undefined && name !== text) void store.updateDeviceName(device.deviceCategory, name);
}

/** For the page of one device. It stays when the device does, and the person was told why. */
export async function unbindAndLeave(
  navigator: Navigator,
  page: Route,
  { unbind, isBound }: { unbind: () => Promise<void>; isBound: () => boolean },
) {
  if (!(await askToUnbind(navigator))) return;
  const endLoading = showLoading();
  await unbind();
  endLoading();
  if (isBound() || !navigator.stack.peek().includes(page)) return; // They may have gone elsewhere meanwhile.
  navigator.backTo('/main-page');
  page.close(); // Where no main page lies below
}
