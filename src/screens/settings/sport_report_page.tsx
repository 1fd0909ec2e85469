import type { ComponentChildren } from 'preact';
import { translate, translateWithParams, type MessageKey } from '../../l10n/translate';
import type { UserStore } from '../../stores/user_store';
import { OmbrelWMark } from '../../ui/brand_mark';
import { dp } from '../../ui/dp';
import { TintedIcon } from '../../ui/tinted_icon';
import { BottomBar } from '../shared/bottom_bar';
import { DarkCard, WhiteCard } from '../shared/cards';
import { GradientButton } from '../shared/gradient_button';
import { bmiNote, bodyFigures } from './body_figures';
import { ProfileCard } from './profile_card';
import { splitKeys, sportPreferences, timeSlots } from './sport_preferences';
import type { SportReportController } from './sport_report_controller';
import css from './sport_report_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/sport_report': object;
  }
}

interface Props {
  report: SportReportController;
  user: UserStore;
}

/** What the app makes of the profile that somebody has just filled in */
export const SportReportPage = ({ report, user }: Props) => (
  <div class={css.page}>
    <main>
      <header class={css.head}>
        <h1>{translate('profileReportTitle')}</h1>
        <p>{translate('profileReportIntroduction')}</p>
      </header>
      <BmiCard user={user} />
      <Tiles user={user} />
      <Structure user={user} />
      <Match report={report} user={user} />
      <ProCard />
    </main>
    <BottomBar class={css.foot}>
      <GradientButton warm onClick={report.home}>
        {translate('enterHome')}
      </GradientButton>
      <p>{translate('profileReportFootnote')}</p>
    </BottomBar>
  </div>
);

type UserProps = Pick<Props, 'user'>;

function BmiCard({ user }: UserProps) {
  const { bmi } = bodyFigures(user.userData.value, user.currentWeight.value);
  return (
    <DarkCard class={css.bmi}>
      <header>
        <span class={css.brand}>
          <OmbrelWMark width={dp(52)} colour="#fff" />
        </span>
        <h2>{translate('firstEstimate')}</h2>
        <span class={css.pill}>{translate('simpleReport')}</span>
      </header>
      <p class={css.value}>
        <b>{bmi?.toFixed(1) ?? '--'}</b> BMI
        {bmi !== undefined && <em>{bmiNote(bmi)}</em>}
      </p>
      <Facts user={user} />
    </DarkCard>
  );
}

function Facts({ user }: UserProps) {
  const { sex, age } = user.userData.value;
  const { height, weight } = bodyFigures(user.userData.value, user.currentWeight.value);
  const facts = [
    (sex === '男' || sex === '女') && translate(sex === '男' ? 'man' : 'women') + (age ? ` · ${yearsOld(age)}` : ''),
    height !== undefined && `${height} cm`,
    weight !== undefined && `${weight} kg`,
  ].filter(Boolean);
  return facts.length > 0 ? <p class={css.facts}>{facts.join('    ')}</p> : null;
}

const yearsOld = (age: string) => translateWithParams('yearsOld', { age });

function Tiles({ user }: UserProps) {
  const { goal, isGoalSuggested, minutes } = bodyFigures(user.userData.value, user.currentWeight.value);
  return (
    <dl class={css.tiles}>
      <Tile value={goal} unit="kg" label={isGoalSuggested ? 'suggestedWeight' : 'targetBodyWeight'} />
      <Tile value={undefined} unit="" label="suggestedWeek" />
      <Tile value={minutes} unit={minutes === undefined ? '' : 'min'} label="minutesEachTime" />
    </dl>
  );
}

const Tile = ({ value, unit, label }: { value: number | undefined; unit: string; label: MessageKey }) => (
  <WhiteCard class={css.tile}>
    <dt>{translate(label)}</dt>
    <dd>
      {value ?? '--'} <small>{unit}</small>
    </dd>
  </WhiteCard>
);

function Structure({ user }: UserProps) {
  const liked = splitKeys(user.userData.value.sportPref);
  const sports = sportPreferences.filter(({ key }) => liked.includes(key));
  return (
    <ProfileCard title={translate('weekStructure')} hint={translate('byPreference')}>
      {sports.length === 0 && '--'}
      <ul class={css.sports}>
        {sports.map(({ key, label }) => (
          <li key={key}>{translate(label)}</li>
        ))}
      </ul>
    </ProfileCard>
  );
}

function Match({ report, user }: Props) {
  const chosen = splitKeys(user.userData.value.sportTime);
  const slots = timeSlots.filter(({ key }) => chosen.includes(key));
  const names = slots.map(({ name }) => translate(name)).join(translate('listSeparator'));
  return (
    <ProfileCard title={translate('slotsAndCourses')}>
      <div class={css.match}>
        <Column caption="preferredSlots">
          <b>{names || '--'}</b>
          <small>{slots.map(({ hours }) => hours).join(' · ')}</small>
        </Column>
        <Column caption="matchingCourses">
          <b class={css.count}>{report.matchCount.value ?? '--'}</b> {translate('unitCourses')}
        </Column>
      </div>
    </ProfileCard>
  );
}

const Column = ({ caption, children }: { caption: MessageKey; children: ComponentChildren }) => (
  <div>
    <h3>{translate(caption)}</h3>
    <p>{children}</p>
  </div>
);

const ProCard = () => (
  <DarkCard class={css.pro}>
    <header>
      <TintedIcon name="ui_medal" size={64} />
      <h2>{translate('proReportTitle')}</h2>
      <span class={css.pill}>PRO</span>
    </header>
    <ul>
      <li>{translate('proReportPosture')}</li>
      <li>{translate('proReportRisks')}</li>
      <li>{translate('proReportProgress')}</li>
    </ul>
  </DarkCard>
);
