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
            value={chosen.value.label}
            onChange={({ currentTarget }) => {
              chosen.value = devices.find(({ label }) => label === currentTarget.value)!;
            }}
          >
            {devices.map(({ kind, label }) => (
              <option key={label} value={label}>
                {shownName(kindOf(kind).localName)} · {label}
              </option>
            ))}
          </select>
          <Handles key={chosen.value.label} device={chosen.value} />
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
          <button key={device.label} type="button" onClick={() => answer(device)}>
            {device.name ?? 'Unknown or Unsupported Device'}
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

/** What happens to devices in people's homes, and to the phones between */
const conditions = {
  'In order': { isOn: true, isAway: false, isDeaf: false, isNameless: false, isPageAway: false, listening: 'granted' },
  Off: { isOn: false },
  'Far away': { isAway: true },
  Nameless: { isNameless: true },
  Deaf: { isDeaf: true },
  Unheard: { listening: 'refused' },
  'No answer': { listening: 'unanswered' },
  Delayed: { isPageAway: true },
} satisfies Record<string, Partial<SimulatedDevice>>;
type Condition = keyof typeof conditions;

const conditionOf = (device: SimulatedDevice) =>
  (Object.keys(conditions) as Condition[]).findLast((name) =>
    Object.entries(conditions[name]).every(([key, value]) => device[key as keyof SimulatedDevice] === value),
  );

function Conditions({ device }: { device: SimulatedDevice }) {
  const condition = useSignal(conditionOf(device));
  return (
    <select
      aria-label="Condition"
      value={condition}
      onChange={({ currentTarget }) => {
        condition.value = currentTarget.value as Condition;
        Object.assign(device, conditions['In order'], conditions[condition.value]);
        if (!device.isOn) device.drop();
      }}
    >
      {Object.keys(conditions).map((name) => (
        <option key={name}>{name}</option>
      ))}
    </select>
  );
}

function Handles({ device }: { device: SimulatedDevice }) {
  const number = useSignal(device.weigh ? '62.5' : '10');
  const hex = useSignal('');
  return (
    <>
      <div class={css.row}>
        <button type="button" onClick={() => open(device)}>
          Open its page
        </button>
        <Conditions device={device} />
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
