import type { Clock } from '../../platform/clock';
import type { PhoneWifi, SoftApNetworkChannel } from '../../platform/softap_network_channel';

type Call = Parameters<SoftApNetworkChannel['softApHttp']>[0];

const joiningMs = 3000;
/** Such networks take no shorter password. */
const shortestPassword = 8;
const loginPage = '<!doctype html><title>Café Mocca</title><h1>Free Wi-Fi for our guests</h1>';

const networks = [
  { ssid: 'Sunflower Street 12, second floor', rssi: -71, authmode: 3, channel: 1 },
  { ssid: 'Home', rssi: -42, authmode: 3, channel: 6 },
  { ssid: 'Home_5G', rssi: -48, authmode: 3, channel: 44 },
  { ssid: 'Library', rssi: -80, authmode: 0, channel: 11 },
];

/** The phone's Wi-Fi, and the page that a bike has in its own network */
export class SimulatedBikePortal implements SoftApNetworkChannel, PhoneWifi {
  readonly canScan = true;
  /** The network that the phone is in */
  #phoneIn: 'home' | 'hotspot' | 'café' = 'home';
  #saved: string[] = [];

  constructor(
    private readonly bike: { wifi: number },
    private readonly clock: Clock,
  ) {}

  /** What a person does in the phone's settings */
  readonly buttons = {
    "Phone: join the bike's hotspot": () => void (this.#phoneIn = 'hotspot'),
    "Phone: join a café's Wi-Fi": () => void (this.#phoneIn = 'café'),
  };

  askForLocation = async () => true;
  openSettings = async () => false;
  bindSoftApNetwork = async () => this.#phoneIn === 'hotspot';
  unbindNetwork = async () => {};
  scanNearbyWifi = async () => ({ ok: true, aps: networks, currentSsid: 'Home' });

  async softApHttp({ path, body }: Call) {
    if (this.#phoneIn === 'café') return { statusCode: 200, body: loginPage };
    if (this.#phoneIn === 'home' || this.bike.wifi > 0) throw new Error('connection refused');
    return { statusCode: 200, body: JSON.stringify(this.#answer(new URL(path, 'http://bike'), body)) };
  }

  #answer({ pathname, searchParams }: URL, body = '') {
    const index = Number(searchParams.get('index'));
    if (pathname === '/scan') return { support_5g: false, aps: networks };
    if (pathname === '/submit') return this.#join(JSON.parse(body));
    if (pathname === '/saved/delete') this.#saved.splice(index, 1);
    if (pathname === '/saved/set_default') this.#saved.unshift(...this.#saved.splice(index, 1));
    if (pathname === '/exit') this.#leave();
    return this.#saved;
  }

  /** Also remembers a network that it couldn't join. */
  #join({ ssid, password }: { ssid: string; password: string }) {
    this.#saved = [...new Set([ssid, ...this.#saved])];
    const isOpen = networks.some((one) => one.ssid === ssid && one.authmode === 0);
    if (isOpen || password.length >= shortestPassword) return { success: true };
    return { success: false, error: 'Failed to connect to the network' };
  }

  #leave() {
    this.#phoneIn = 'home';
    this.bike.wifi = 1;
    this.clock.after(joiningMs, () => (this.bike.wifi = 2));
  }
}
