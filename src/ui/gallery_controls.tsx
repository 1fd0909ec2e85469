import { useSignal } from '@preact/signals';
import { translate } from '../l10n/translate';
import { dp } from './dp';
import { ImageFromUrl } from './image_from_url';
import { KButton } from './ko_button';
import { KoSlider } from './ko_slider';
import { KoSwitch } from './ko_switch';
import { KoTabs } from './ko_tabs';
import { PillTabs } from './pill_tabs';
import { ProgressRing, SemicircleProgressView } from './progress_ring';
import { PullToRefresh } from './pull_to_refresh';
import css from './gallery.module.css';

export function Buttons() {
  const busy = useSignal(false);
  const work = () => {
    busy.value = true;
    setTimeout(() => (busy.value = false), 2000);
  };
  return (
    <div class={css.buttons}>
      {[KButton.nomal, KButton.outlined].map((Button, look) => (
        <div key={look}>
          <Button height={113} radius={56} busy={busy} onClick={work}>
            Busy for two seconds
          </Button>
          <Button height={113} radius={56} disabled>
            Disabled
          </Button>
        </div>
      ))}
    </div>
  );
}

export function Tabs() {
  const index = useSignal(0);
  const select = (tab: number) => (index.value = tab);
  return (
    <>
      <KoTabs
        titles={['Video', 'Introduction', 'Frequently asked questions', 'More']}
        index={index.value}
        onTab={select}
        normalSize={35}
        selectedSize={40}
      />
      <PillTabs
        titles={[translate('today'), translate('thisWeek'), translate('thisMonth')]}
        index={Math.min(2, index.value)}
        onTab={select}
      />
    </>
  );
}

/** The rings follow the slider. */
export function SwitchAndSlider() {
  const isOn = useSignal(true);
  const age = useSignal(36);
  const ring = {
    progress: (age.value - 18) / 42,
    strokeWidth: dp(24),
    backgroundColor: '#f0f3f7',
    fillMs: 800,
  };
  return (
    <>
      <div class={css.row}>
        <KoSwitch isOn={isOn} label="Switch" onChange={(next) => (isOn.value = next)} />
        <KoSwitch isOn={isOn} label="Small switch" onChange={(next) => (isOn.value = next)} scale={0.55} />
      </div>
      <KoSlider value={age} min={18} max={60} label="Age" onInput={(years) => (age.value = years)} />
      <div class={css.rings}>
        <ProgressRing {...ring} progressColor="linear-gradient(135deg, #9ba6b3, #2c323a)">
          {age}
        </ProgressRing>
        <ProgressRing {...ring} sweep={270} progressColor="conic-gradient(var(--bar-gradient))" />
        <SemicircleProgressView {...ring} progressColor="var(--primary)" />
      </div>
    </>
  );
}

const pictures = Array.from({ length: 100 }, (_, number) => `asset://assets/img/icon_product_1.png?${number}`);

/** Only pictures that come into view are asked for. */
export function LongList() {
  const times = useSignal(0);
  const refresh = async () => {
    await new Promise((resolve) => setTimeout(resolve, 1500));
    times.value++;
  };
  return (
    <div class={css.list}>
      <PullToRefresh refresh={refresh}>
        <p>Loaded anew: {times}</p>
        {pictures.map((address) => (
          <ImageFromUrl key={address} address={address} width={200} height={200} fit="contain" />
        ))}
      </PullToRefresh>
    </div>
  );
}
