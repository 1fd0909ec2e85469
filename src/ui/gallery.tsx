import { useSignal } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import { useContext } from 'preact/hooks';
import { CountDown2View } from './count_down2_view';
import { CustomAppBar } from './custom_app_bar';
import { Buttons, LongList, SwitchAndSlider, Tabs } from './gallery_controls';
import { GalleryDialogs } from './gallery_dialogs';
import { Icons } from './gallery_icons';
import { ImageFromUrl } from './image_from_url';
import { KoBarChar } from './ko_bar_char';
import { KButton } from './ko_button';
import { KoCard } from './ko_card';
import { KoLoadingView } from './ko_loading_view';
import { KoTextFiled } from './ko_text_filed';
import { QrCode } from './qr_code';
import { SignalLoader } from './signal_loader';
import { Surroundings } from './surroundings';
import { TintedIcon } from './tinted_icon';
import css from './gallery.module.css';

/** All shared components at work, for whoever changes or looks for one. `children` are those of other rooms. */
export function Gallery({ children }: { children?: ComponentChildren }) {
  const { navigator } = useContext(Surroundings);
  return (
    <div class={css.gallery}>
      <Group name="CustomAppBar">
        <CustomAppBar title="Title" trailing={<TintedIcon name="history" />} />
        <CustomAppBar title="A title that is longer than the room it has" centerTitle />
      </Group>
      <Group name="KButton">
        <Buttons />
      </Group>
      <Group name="KoCard">
        <div class={css.row}>
          <KoCard.nomal1 class={css.card}>nomal1</KoCard.nomal1>
          <KoCard.nomal2 class={css.card}>nomal2</KoCard.nomal2>
        </div>
      </Group>
      <Group name="--top-arc">
        <div class={css.header} />
      </Group>
      <Group name="KoTabs, PillTabs">
        <Tabs />
      </Group>
      <Group name="KoSwitch, KoSlider, ProgressRing, SemicircleProgressView">
        <SwitchAndSlider />
      </Group>
      <Group name="KoTextFiled">
        <Fields />
      </Group>
      <Group name="ImageFromUrl">
        <div class={css.row}>
          <ImageFromUrl address="asset://assets/img/icon.png" width={200} height={200} fit="cover" />
          <ImageFromUrl address="/missing.png" width={200} height={200} fit="cover" />
          <ImageFromUrl address="" width={300} height={200} fit="cover" />
        </div>
      </Group>
      <Group name="PullToRefresh">
        <LongList />
      </Group>
      <Group name="QrCode">
        <div class={css.code}>
          <QrCode text="https://example.com/report?ticket=0123456789abcdef" label="Leads to a report" />
        </div>
      </Group>
      <Group name="KoBarChar">
        <Chart />
      </Group>
      <Group name="CountDown2View, KoLoadingView, SignalLoader">
        <div class={css.row}>
          <div class={css.countdown}>
            <CountDown2View total={30} remaining={21} />
          </div>
          <KoLoadingView size={132.9} />
          <SignalLoader />
        </div>
      </Group>
      <Group name="TintedIcon">
        <Icons />
      </Group>
      <GalleryDialogs navigator={navigator} />
      {children}
    </div>
  );
}

export const Group = ({ name, children }: { name: string; children: ComponentChildren }) => (
  <section>
    <h2>{name}</h2>
    {children}
  </section>
);

function Fields() {
  const text = useSignal('');
  return (
    <>
      <KoTextFiled.nomal value={text} hint="nomal, at most 11 characters" maxLength={11} inputMode="tel" />
      <KoTextFiled.nomal2 value={text} hint="nomal2, several lines" maxLength={500} height={200} maxLines={1000} />
      <div class={css.dark}>
        <KoTextFiled.nomal3 value={text} hint="nomal3" maxLength={11} height={161} />
        <KoTextFiled.nomal3 value={text} hint="nomal3, hidden" maxLength={11} height={161} type="password" />
      </div>
      <KoTextFiled.search value={text} hint="search" />
    </>
  );
}

const week = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'].map((label, day) => ({
  label,
  value: [120, 255, 0, 80, 199, 31, 240][day]!,
}));
const month = Array.from({ length: 30 }, (_, day) => ({ label: String(day + 1), value: (day * 37) % 97 }));

function Chart() {
  const isMonth = useSignal(false);
  return (
    <>
      <div class={css.chart}>
        <KoBarChar items={isMonth.value ? month : week} labelEvery={isMonth.value ? 3 : 1} unit="times" />
      </div>
      <KButton.nomal height={90} radius={45} onClick={() => (isMonth.value = !isMonth.value)}>
        {isMonth.value ? 'Week' : 'Month'}
      </KButton.nomal>
    </>
  );
}
