import { signal } from '@preact/signals';
import type { DeviceNet } from '../backend/device_net';
import { isUntold, type Failure } from '../backend/reply';
import { translate } from '../l10n/translate';
import type { Navigator, Route } from '../platform/navigator';
import type { UserStore } from '../stores/user_store';
import { showToast } from '../ui/toast';
import { BoundList } from './bound_list';
import { plainKinds } from './catalogue';

export interface NomalDeviceModel {
  /** Also the backend's key */
  deviceCategory: string;
  isBind: boolean;
  icon: string;
}

declare module '../platform/navigator' {
  interface RouteMap {
    '/nomal_device': { in: { data: NomalDeviceModel } };
  }
}

const tell = (failure: Failure) => {
  if (isUntold(failure)) showToast(failure.message);
};

const newList = () =>
  plainKinds.map(({ deviceCategory, icon }): NomalDeviceModel => ({ deviceCategory, icon, isBind: false }));

/** Equipment without electronics: binding it notes that the person owns it. */
export class NomalDevicesStore {
  readonly deviceList = signal<readonly NomalDeviceModel[]>(newList());
  readonly #bound = new BoundList(
    () => this.net.queryNomalBindDevice(),
    (devices) => devices.forEach(({ deviceCategory, isBind }) => this.#mark(deviceCategory, isBind === '是')),
  );
  readonly state = this.#bound.state;
  readonly updateDeviceListByNet = this.#bound.load;
  /** Whose answer is still to come: a second tap on them sends nothing. */
  readonly #underWay = new Set<string>();

  constructor(
    private readonly net: Pick<DeviceNet, 'queryNomalBindDevice' | 'bindNomal' | 'unbindNomal'>,
    private readonly navigator: Navigator,
    user: Pick<UserStore, 'onLogout'>,
  ) {
    user.onLogout(() => {
      this.#bound.forget();
      this.initDeviceListModel();
    });
  }

  /** The main page calls it when it opens. */
  init() {
    void this.updateDeviceListByNet();
  }

  initDeviceListModel() {
    this.deviceList.value = newList();
  }

  /** Its page opens on top, or in the place of the one that is named. */
  bindDevice(deviceCategory: string, replaced?: Route) {
    return this.#ask(deviceCategory, async () => {
      if (this.#rowOf(deviceCategory)?.isBind) return showToast(translate('haveBoundTip'));
      const reply = await this.net.bindNomal(deviceCategory);
      if (!reply.ok) return tell(reply);
      this.#change(deviceCategory, true);
      const data = this.#rowOf(deviceCategory);
      if (!data) return;
      void (replaced
        ? this.navigator.replace(replaced, '/nomal_device', { data })
        : this.navigator.push('/nomal_device', { data }));
      showToast(translate('bindSuccess'));
    });
  }

  unBindDevice(deviceCategory: string) {
    return this.#ask(deviceCategory, async () => {
      const reply = await this.net.unbindNomal(deviceCategory);
      if (reply.ok) this.#change(deviceCategory, false);
      else tell(reply);
    });
  }

  async #ask(deviceCategory: string, ask: () => Promise<void>) {
    if (this.#underWay.has(deviceCategory)) return;
    this.#underWay.add(deviceCategory);
    await ask();
    this.#underWay.delete(deviceCategory);
  }

  #rowOf = (category: string) => this.deviceList.peek().find(({ deviceCategory }) => deviceCategory === category);

  #change(category: string, isBind: boolean) {
    this.#bound.cancel(); // A list that was asked for before would undo it.
    this.#mark(category, isBind);
    if (this.state.peek() !== 'shown') void this.updateDeviceListByNet(); // What is bound besides is still unknown.
  }

  #mark(category: string, isBind: boolean) {
    this.deviceList.value = this.deviceList
      .peek()
      .map((row) => (row.deviceCategory === category ? { ...row, isBind } : row));
  }
}
