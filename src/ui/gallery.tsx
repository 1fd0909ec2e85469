import { useSignal } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import { useContext } from 'preact/hooks';
import { CountDown2View } from './count_down2_view';
import { CustomAppBar } from './custom_app_bar';
import css from './gallery.module.css';
import { GalleryDialogs } from './gallery_dialogs';
import { ImageFromUrl } from './image_from_url';
import { KButton } from './ko_button';
import { KoBarChar } from './ko_bar_char';
import { KoCard } from './ko_card';
import { KoLoadingView } from './ko_loading_view';
import { KoTabs } from './ko_tabs';
import { KoTextFiled } from './ko_text_filed';
import { SignalLoader } from './signal_loader';
import { Surroundings } from './surroundings';
import { TintedIcon } from './tinted_icon';

/** All shared components at work, for whoever changes or looks for one. */
export function Gallery() {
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
      <Group name="KoTabs">
        <Tabs />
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
      <GalleryDialogs navigator={navigator} />
    </div>
  );
}

const Group = ({ name, children }: { name: string; children: ComponentChildren }) => (
  <section>
    <h2>{name}</h2>
    {children}
  </section>
);

function Buttons() {
  const busy = useSignal(false);
  const work = () => {
    busy.value = true;
    setTimeout(() => (busy.value = false), 2000);
  };
  return (
    <>
      <KButton.nomal height={113} radius={56} busy={busy} onClick={work}>
        Busy for two seconds
      </KButton.nomal>
      <KButton.nomal height={113} radius={56} disabled>
        Disabled
      </KButton.nomal>
    </>
  );
}

function Tabs() {
  const index = useSignal(0);
  return (
    <KoTabs
      titles={['Video', 'Introduction', 'Frequently asked questions', 'More']}
      index={index.value}
      onTab={(tab) => (index.value = tab)}
      normalSize={35}
      selectedSize={40}
    />
  );
}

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
