import { useContext } from 'preact/hooks';
import { seriesTabs } from '../../devices/catalogue';
import { shownName } from '../../devices/device_texts';
import { translate, translateWithParams } from '../../l10n/translate';
import { Surroundings } from '../../ui/surroundings';
import { TintedIcon } from '../../ui/tinted_icon';
import { CardButton, WhiteCard } from '../shared/cards';
import { Chips } from '../shared/chips';
import { Awaited } from '../shared/page_data_view';
import { DeviceCard, DevicePicture, smartDevice } from './device_card';
import type { DeviceController } from './device_controller';
import css from './device_view.module.css';

interface Props {
  devices: DeviceController;
}

/** The tab for all that is the maker's hardware: what there is, and what the person has. */
export const DeviceView = ({ devices }: Props) => (
  <div class={css.view}>
    <header class={css.head}>
      <h1>{translate('tabAiDevice')}</h1>
      <p>{devices.summary}</p>
    </header>
    <AddButton devices={devices} />
    <Catalogue devices={devices} />
    <Mine devices={devices} />
  </div>
);

const AddButton = ({ devices }: Props) => (
  <WhiteCard class={css.add}>
    <span class={css.plus}>
      <TintedIcon name="ui_add" size={56} />
    </span>
    <CardButton onClick={devices.toBind}>{translate('addDevice')}</CardButton>
    <span class={css.ways}>{translate('searchOrChoose')}</span>
    <TintedIcon name="ui_forward" size={44} />
  </WhiteCard>
);

const Catalogue = ({ devices }: Props) => (
  <WhiteCard class={css.catalogue}>
    <header>
      <h2>{translate('addNewDevice')}</h2>
      {translateWithParams('supportedDevices', { count: devices.catalogue.value.length })}
    </header>
    <Chips
      label={translate('addNewDevice')}
      options={seriesTabs.map((title, tab) => [tab, translate(title)])}
      chosen={devices.catalogFilter.value}
      onTap={devices.setCatalogFilter}
    />
    <ul class={css.kinds}>
      {devices.shown.value.map(({ name, sub, icon, bound, add, open }) => (
        <li key={name}>
          <DevicePicture icon={icon} />
          <p>
            <b>{shownName(name)}</b>
            {sub}
          </p>
          {(bound || add) && (
            <button
              type="button"
              class={bound ? css.bound : css.unbound}
              aria-label={`${translate(bound ? 'bound' : 'addThis')} ${shownName(name)}`}
              onClick={bound ? open : add}
            >
              {translate(bound ? 'bound' : 'addThis')}
            </button>
          )}
        </li>
      ))}
    </ul>
    {devices.hasMore.value && (
      <button type="button" class={css.toggle} onClick={devices.toggleCatalog}>
        {devices.catalogExpanded.value
          ? translate('showFewer')
          : translateWithParams('showAllKinds', { count: devices.filtered.value.length })}
      </button>
    )}
  </WhiteCard>
);

function Mine({ devices }: Props) {
  const { navigator } = useContext(Surroundings);
  const [ble, nomal] = [devices.boundBle.value, devices.boundNomal.value];
  const hasNone = !ble.length && !nomal.length;
  const isKnown = devices.state.value === 'shown';
  return (
    <section class={css.mine}>
      <header>
        <h2>{translate('myDevice')}</h2>
        {!hasNone && (
          <button type="button" onClick={() => navigator.push('/device_manage')}>
            {translate('deviceManagement')} ›
          </button>
        )}
      </header>
      {isKnown && hasNone && <WhiteCard class={css.none}>{translate('noDeviceBoundHint')}</WhiteCard>}
      {ble.map((device) => (
        <DeviceCard
          key={device.deviceCategory}
          {...smartDevice(device, devices.canRead(device))}
          onTap={() => devices.jumpToDetail(device)}
        />
      ))}
      {nomal.map((device) => (
        <DeviceCard
          key={device.deviceCategory}
          icon={device.icon}
          title={shownName(device.deviceCategory)}
          subtitle={translate('needsNoConnection')}
          onTap={() => devices.jumpToNomalDetail(device)}
        />
      ))}
      {!isKnown && <Awaited state={devices.state} load={devices.load} />}
    </section>
  );
}
