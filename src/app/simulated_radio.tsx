import { useSignal } from '@preact/signals';
import { kindOf } from '../devices/catalogue';
import { shownName } from '../devices/device_texts';
import type { SimulatedDevice } from '../devices/simulated/simulated_device';
import { devicesService, devicesStore } from './device_services';
import { services } from './services';
import { devices, list } from './simulated_devices';
import css from './simulated_radio.module.css';

/**
 * For developers and tests, above all pages: stands for the browser's list of devices, and has handles for what happens to
 * them. Not translated.
 */
export function SimulatedRadio() {
  const isOpen = useSignal(false);
  const chosen = useSignal(devices.find(({ kind }) => kind === 'rope')!);
  if (list.value) return <BrowsersList />;
  return (
    <aside class={css.panel} aria-label="Simulated devices">
      {isOpen.value && (
        <>
          <select
            aria-label="Device"
            value={chosen.value.name}
            onChange={({ currentTarget }) => {
              chosen.value = devices.find(({ name }) => name === currentTarget.value)!;
            }}
          >
            {devices.map(({ kind, name }) => (
              <option key={name} value={name}>
                {shownName(kindOf(kind).localName)} · {name}
              </option>
            ))}
          </select>
          <Handles key={chosen.value.name} device={chosen.value} />
        </>
      )}
      <button type="button" class={css.toggle} aria-expanded={isOpen} onClick={() => (isOpen.value = !isOpen.value)}>
        Devices
      </button>
    </aside>
  );
}

function BrowsersList() {
  const { devices: inReach, answer } = list.value!;
  return (
    <div class={css.shade}>
      <section class={css.list} role="dialog" aria-modal aria-label="The browser's list">
        <h2>Pair a device</h2>
        {inReach.map((device) => (
          <button key={device.name} type="button" onClick={() => answer(device)}>
            {device.name}
          </button>
        ))}
        {!inReach.length && <p>No compatible devices found.</p>}
        <button type="button" onClick={() => answer()}>
          Cancel
        </button>
      </section>
    </div>
  );
}

function Handles({ device }: { device: SimulatedDevice }) {
  const isOn = useSignal(device.isOn);
  const number = useSignal(device.weigh ? '62.5' : '10');
  const hex = useSignal('');
  const toggle = () => {
    isOn.value = device.isOn = !device.isOn;
    if (!device.isOn) device.drop();
  };
  return (
    <>
      <div class={css.row}>
        <button type="button" onClick={() => open(device)}>
          Open its page
        </button>
        <button type="button" role="switch" aria-checked={isOn} onClick={toggle}>
          {isOn.value ? 'Switch off' : 'Switch on'}
        </button>
        <button type="button" onClick={device.drop}>
          Lose the link
        </button>
      </div>
      <div class={css.row}>
        {Object.entries(device.buttons).map(([label, press]) => (
          <button key={label} type="button" onClick={press}>
            {label}
          </button>
        ))}
        {device.storeWorkout && (
          <button type="button" onClick={() => device.storeWorkout!()}>
            Store a workout
          </button>
        )}
      </div>
      {(device.count ?? device.charge ?? device.weigh) && (
        <div class={css.row}>
          <input
            aria-label="Number"
            inputMode="numeric"
            value={number}
            onInput={(event) => (number.value = event.currentTarget.value)}
          />
          {device.count && (
            <button type="button" onClick={() => device.count!(Number(number.value))}>
              Count
            </button>
          )}
          {device.weigh && (
            <button type="button" onClick={() => device.weigh!(Number(number.value))}>
              Step on
            </button>
          )}
          {device.charge && (
            <button type="button" onClick={() => device.charge!(Number(number.value))}>
              Battery
            </button>
          )}
        </div>
      )}
      <form
        class={css.row}
        onSubmit={(event) => {
          event.preventDefault();
          device.say(hex.value.replaceAll(/[^0-9a-f]/gi, ''));
        }}
      >
        <input
          aria-label="Hex"
          placeholder="F55F07…"
          value={hex}
          onInput={(event) => (hex.value = event.currentTarget.value)}
        />
        <button type="submit">Say</button>
      </form>
    </>
  );
}

/** Bound first, if nothing of its kind is. The scale needs readings for that, so its own page does it. */
async function open({ kind }: SimulatedDevice) {
  const { localName: deviceName, localName: deviceCategory } = kindOf(kind);
  const row = devicesStore.deviceList.find(({ value }) => value.deviceCategory === deviceCategory)!;
  if (!row.value.isBind) await devicesStore.updateDeviceListByNet();
  if (kind === 'weight') {
    return void services.navigator.push(row.value.isBind ? '/weight_detail' : '/weight_bind', row.value);
  }
  const request = { deviceName, deviceCategory, bluetoothAddress: `simulated ${kind}` };
  if (!row.value.isBind && !(await devicesStore.bindDevice(request))) return;
  void services.navigator.push('/base_device_detail', row.value.id);
  void devicesService.putController(row.value).link();
}
