import { translate, translateWithParams } from '../../l10n/translate';
import { dp } from '../../ui/dp';
import { KoSlider } from '../../ui/ko_slider';
import { OmbrelStickFigure } from '../../ui/ombrel_stick_figure';
import { TintedIcon } from '../../ui/tinted_icon';
import { BottomBar } from '../shared/bottom_bar';
import { Chips, toggled } from '../shared/chips';
import { GradientButton } from '../shared/gradient_button';
import type { Answer } from './answer';
import { MeasureStepper } from './measure_stepper';
import { ProfileCard } from './profile_card';
import { sportPreferences, timeSlots } from './sport_preferences';
import { minutesOffered, type Sex, type SportProfileFormController } from './sport_profile_form_controller';
import css from './sport_profile_form.module.css';

interface Props {
  form: SportProfileFormController;
  buttonText: string;
  /** For people who are here for the first time */
  showIntro?: boolean;
  /** Scrolls by itself above its button. Otherwise it is a part of a page that scrolls. */
  fillHeight?: boolean;
}

export const SportProfileForm = ({ form, buttonText, showIntro = false, fillHeight = false }: Props) => (
  <div class={fillHeight ? css.filling : ''}>
    <div class={css.cards}>
      {showIntro && <Introduction />}
      <ProfileCard title={translate('sex')} hint={translate('sexHint')}>
        <SexChoice answer={form.sex} />
      </ProfileCard>
      <AgeCard answer={form.age} />
      <ProfileCard title={translate('heightAndWeight')} hint={translate('heightAndWeightHint')}>
        <div class={css.pair}>
          <MeasureStepper caption="height" unit="cm" answer={form.height} />
          <MeasureStepper caption="bodyWeight" unit="kg" answer={form.weight} />
        </div>
      </ProfileCard>
      <ProfileCard title={translate('targetBodyWeight')} hint={translate('goalHint')}>
        <div class={css.pair}>
          <MeasureStepper caption="target" unit="kg" answer={form.goal} />
        </div>
      </ProfileCard>
      <ProfileCard title={translate('likedSports')} hint={translate('chooseSeveral')}>
        <LikedSports answer={form.likes} />
      </ProfileCard>
      <TimeCard form={form} />
      {showIntro && <p class={css.footnote}>{translate('profileFootnote')}</p>}
    </div>
    <BottomBar>
      <GradientButton warm aria-busy={form.saving.isBusy} onClick={form.save}>
        {buttonText}
      </GradientButton>
    </BottomBar>
  </div>
);

const Introduction = () => (
  <header class={css.introduction}>
    <span>{translate('profileStep')}</span>
    <h1>{translate('profileHeadline')}</h1>
    <p>{translate('profileIntroduction')}</p>
  </header>
);

const sexes: readonly Sex[] = ['男', '女'];

const SexChoice = ({ answer }: { answer: Answer<Sex> }) => (
  <div class={css.sexes} role="group" aria-label={translate('sex')}>
    {sexes.map((sex) => (
      <button key={sex} type="button" aria-pressed={answer.now.value === sex} onClick={() => answer.set(sex)}>
        {translate(sex === '男' ? 'man' : 'women')}
      </button>
    ))}
  </div>
);

const AgeCard = ({ answer }: { answer: Answer<number> }) => (
  <ProfileCard title={translate('age')} hint={translateWithParams('ageHint', { age: answer.now.value })}>
    <div class={css.age}>
      <KoSlider value={answer.now} min={18} max={60} label={translate('age')} onInput={answer.set} />
    </div>
  </ProfileCard>
);

const LikedSports = ({ answer }: { answer: Answer<readonly string[]> }) => (
  <div class={css.sports} role="group" aria-label={translate('likedSports')}>
    {sportPreferences.map(({ key, label, description, figure }) => (
      <button
        key={key}
        type="button"
        aria-pressed={answer.now.value.includes(key)}
        onClick={() => answer.set(toggled(answer.now.value, key))}
      >
        <span class={css.figure}>
          <OmbrelStickFigure index={figure} color="currentcolor" lineWidth={2.2} width={dp(52)} height={dp(64)} />
        </span>
        <span class={css.sport}>
          <b>{translate(label)}</b>
          {translate(description)}
        </span>
        <span class={css.mark}>
          <TintedIcon name="ui_check" size={36} />
        </span>
      </button>
    ))}
  </div>
);

function TimeCard({ form: { slots, minutes } }: Pick<Props, 'form'>) {
  const slotTexts = timeSlots.map(({ key, name, hours }) => [key, `${translate(name)} ${hours}`] as const);
  const minuteTexts = minutesOffered.map((m) => [m, translateWithParams('wholeMinutes', { m })] as const);
  return (
    <ProfileCard title={translate('trainingTimes')} hint={translate('chooseSeveralSlots')}>
      <h3 class={css.caption}>{translate('usualSlots')}</h3>
      <Chips
        label={translate('usualSlots')}
        options={slotTexts}
        chosen={slots.now.value}
        onTap={(slot) => slots.set(toggled(slots.now.value, slot))}
      />
      <h3 class={css.caption}>{translate('minutesForOne')}</h3>
      <Chips label={translate('minutesForOne')} options={minuteTexts} chosen={minutes.now.value} onTap={minutes.set} />
    </ProfileCard>
  );
}
