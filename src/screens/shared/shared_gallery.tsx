import { useSignal } from '@preact/signals';
import { useContext, useEffect, useState } from 'preact/hooks';
import { rxPlan } from '../../backend/redeem_plans';
import type { Reply } from '../../backend/reply';
import { Group } from '../../ui/gallery';
import { KButton } from '../../ui/ko_button';
import { KoSwitch } from '../../ui/ko_switch';
import { Surroundings } from '../../ui/surroundings';
import { showToast } from '../../ui/toast';
import { AxesView } from './axes_view';
import { BottomBar, StartBar } from './bottom_bar';
import { CardButton, DarkCard, WhiteCard } from './cards';
import { Chips, toggled } from './chips';
import { CourseCard } from './course_card';
import { CoverPicture } from './cover_picture';
import { ExplainSections } from './explain_sections';
import { GradientButton } from './gradient_button';
import { IntensityDots } from './intensity_dots';
import { LoginQuestion } from './login_question';
import { PageData } from './page_data';
import { PageDataView } from './page_data_view';
import { PlanWeekStrip } from './plan_week_strip';
import { AccountItemView, SettingItemView, SettingItemView3 } from './setting_item_view';
import { PosterPanel, SharePoster } from './share_poster';
import { ShareTiles } from './share_tiles';
import css from './shared_gallery.module.css';

const cover = '/media/covers/yoga_flow.webp';

/** The views that several areas share, below those of `ui/`. */
export const SharedGallery = () => (
  <>
    <Group name="PageData">
      <Loads />
    </Group>
    <Group name="LoginQuestion">
      <Question />
    </Group>
    <Group name="WhiteCard, DarkCard, CardButton, CoverPicture">
      <Cards />
    </Group>
    <Group name="Chips">
      <Choices />
    </Group>
    <Group name="CourseCard">
      <Courses />
    </Group>
    <Group name="AxesView">
      <WhiteCard class={css.padded}>
        <AxesView axes={now} prev={before} />
      </WhiteCard>
      <WhiteCard class={css.padded}>
        <AxesView axes={new Map([...now].slice(0, 3))} />
      </WhiteCard>
      <WhiteCard class={css.padded}>
        <AxesView axes={new Map([...now].slice(0, 2))} prev={before} />
      </WhiteCard>
    </Group>
    <Group name="PlanWeekStrip">
      <PlanWeekStrip plan={plan} now={Date.now()} />
      <PlanWeekStrip plan={undefined} now={Date.now()} />
    </Group>
    <Group name="SettingItemView, SettingItemView3, AccountItemView">
      <Settings />
    </Group>
    <Group name="SharePoster, PosterPanel, ShareTiles">
      <SharePoster sharing={poster} picture={cover} device="Reuleaux jump rope">
        <PosterPanel>
          {['Minutes', 'Rounds', 'kcal'].map((label) => (
            <p key={label}>
              <b>12</b>
              {label}
            </p>
          ))}
        </PosterPanel>
      </SharePoster>
      <ShareTiles sharing={poster} />
    </Group>
    <Group name="ExplainSections, BottomBar, StartBar">
      <ExplainSections sections={sections} aboveThird={<p>aboveThird</p>} />
      <BottomBar>
        <span class={css.grow}>Lesson 3</span>
        <GradientButton compact>Start</GradientButton>
      </BottomBar>
      <StartBar>Start</StartBar>
    </Group>
  </>
);

const poster = {
  poster: { current: null },
  madeAt: Date.now(),
  shareToFriend: async () => showToast('Friend'),
  shareToTimeline: async () => showToast('Timeline'),
};

const replies: Record<string, Reply<string[]> | undefined> = {
  loading: undefined,
  failed: { ok: false, why: 'offline', message: '', code: -1 },
  empty: { ok: true, data: [] },
  shown: { ok: true, data: ['Yoga', 'Pilates'] },
};

function Loads() {
  const chosen = useSignal('failed');
  const [page] = useState(
    () => new PageData(async () => replies[chosen.value] ?? new Promise<Reply<string[]>>(() => {})),
  );
  useEffect(() => void page.load(), []);
  const choose = (name: string) => {
    chosen.value = name;
    void page.loadAnother();
  };
  return (
    <>
      <Chips
        label="Reply"
        options={Object.keys(replies).map((name) => [name, name])}
        chosen={chosen.value}
        onTap={choose}
      />
      <WhiteCard>
        <PageDataView of={page} empty="Nothing here yet">
          {(names) => <p class={css.padded}>{names.join(', ')}</p>}
        </PageDataView>
      </WhiteCard>
    </>
  );
}

function Question() {
  const { navigator } = useContext(Surroundings);
  const ask = (isGuestOrUnavailable: boolean) => {
    const user = { isGuestOrUnavailable, logout: async () => showToast('Login page') };
    void new LoginQuestion(user, navigator).requireLoginThen(() => showToast('Done'));
  };
  return (
    <div class={css.pair}>
      <KButton.nomal height={113} radius={56} onClick={() => ask(true)}>
        Guest
      </KButton.nomal>
      <KButton.nomal height={113} radius={56} onClick={() => ask(false)}>
        Member
      </KButton.nomal>
    </div>
  );
}

const Cards = () => (
  <>
    <WhiteCard class={css.course}>
      <CoverPicture address={cover} class={css.cover} />
      <div class={css.grow}>
        <CardButton onClick={() => showToast('Card')}>A card that reacts as a whole</CardButton>
        <IntensityDots level={3} />
      </div>
      <GradientButton compact onClick={() => showToast('Button')}>
        Start
      </GradientButton>
    </WhiteCard>
    <WhiteCard class={css.course}>
      <CoverPicture address="" class={css.cover} instead="∅">
        <b class={css.badge}>01</b>
      </CoverPicture>
      <div class={css.grow}>
        Without a picture
        <IntensityDots level={2} size={24} color="var(--lime)" pale="#e0e2e4" />
      </div>
    </WhiteCard>
    <DarkCard class={css.padded}>DarkCard</DarkCard>
  </>
);

const times = ['早晨 06–09', '午间 11–14', '傍晚 17–20', '夜间 20–23'].map((text, index) => [index, text] as const);
const minutes = [10, 15, 30].map((count) => [count, `${count} min`] as const);

function Choices() {
  const several = useSignal<readonly number[]>([0, 2]);
  const one = useSignal(15);
  return (
    <>
      <Chips
        label="Several"
        options={times}
        chosen={several.value}
        onTap={(value) => (several.value = toggled(several.value, value))}
      />
      <Chips label="One" options={minutes} chosen={one.value} onTap={(value) => (one.value = value)} />
    </>
  );
}

const free = {
  id: 1,
  type: '',
  title: '晨间流瑜伽',
  content: '体态 · 减脂 · 塑形',
  imageUrl: cover,
  level: 3,
  explain: null,
};
const nothing = {
  group: null,
  repeatTimes: null,
  muscleImpact: null,
  anims: null,
  breakTime: null,
  mode: null,
  mets: null,
};
const category = { ...free, ...nothing, deviceCategory: null, rounds: 3, loops: null };
const move = { ...free, ...nothing, deviceCategory: null, videoLink: '', loopTimes: 2, lengthInMilliseconds: 45_000 };
const longTitle = 'A course whose title is longer than the room that it has';

const Courses = () => (
  <>
    <CourseCard.nomal1 course={free} onTap={() => showToast('nomal1')} />
    <CourseCard.nomal2 course={{ ...free, title: longTitle }} onTap={() => showToast('nomal2')} />
    <div class={css.grid}>
      <CourseCard.nomal3 course={free} onTap={() => showToast('nomal3')} />
      <CourseCard.nomal3 course={{ ...free, title: longTitle, level: null }} />
      <CourseCard.nomal4 course={free} onTap={() => showToast('nomal4')} />
      <CourseCard.nomal4 course={{ ...free, title: longTitle, content: '一条弹力带', imageUrl: '' }} />
    </div>
    <CourseCard.nomal5 course={category} duration={361} kcal={24} />
    <CourseCard.nomal5 course={{ ...category, rounds: null, level: null }} duration={Number.NaN} kcal={24} />
    <CourseCard.nomal6 course={move} onTap={() => showToast('nomal6')} />
    <CourseCard.nomal6 course={{ ...move, title: longTitle, loopTimes: null }} />
    <CourseCard.nomal6 course={{ ...move, level: null }} />
  </>
);

const now = new Map([
  ['stability', 82],
  ['strength', 78],
  ['flexibility', 64],
  ['rhythm', 91],
  ['symmetry', 73],
]);
const before = new Map([...now].map(([key, score], index) => [key, score - 18 + index * 6]));

const plan = rxPlan.parse({
  days: 14,
  todayDayNo: 8,
  active: 1,
  dayList: [2, 3, 5, 6, 7, 8, 9, 11, 12, 14].map((dayNo) => ({ dayNo, done: dayNo < 7 ? 1 : 0 })),
});

function Settings() {
  const isOn = useSignal(true);
  return (
    <WhiteCard>
      <SettingItemView title="Version" value="1.0.0" onClick={() => showToast('SettingItemView')} />
      <SettingItemView title="Address" value="AA:BB:CC:DD:EE:FF" trailing={null} />
      <SettingItemView3 title="Name" value="Lan" onClick={() => showToast('SettingItemView3')} />
      <AccountItemView title="Phone" subtitle="138 0013 8000" actionText="Change" showArrow onClick={() => {}} />
      <AccountItemView title="WeChat">
        <KoSwitch isOn={isOn} label="WeChat" onChange={(next) => (isOn.value = next)} />
      </AccountItemView>
      <AccountItemView title="Delete the account" tip="This can't be undone" showArrow muted />
    </WhiteCard>
  );
}

const sections = ['Goal', 'Preparation', 'How to'].map((title) => ({
  title,
  content: 'Stand up straight.\nBreathe in while you go down and out while you come up.',
}));
