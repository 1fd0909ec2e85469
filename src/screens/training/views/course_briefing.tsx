import type { ComponentChildren } from 'preact';
import { optionName, rxDurationLabel } from '../../../backend/redeem_courses';
import { translate, translateWithParams } from '../../../l10n/translate';
import { TintedIcon } from '../../../ui/tinted_icon';
import type { Lesson } from '../lesson';
import type { TrainingParts } from '../training_controller';
import { useFittingLetters } from './use_fitting_letters';
import css from './course_briefing.module.css';

/** What the course is about, for the seconds before the countdown. */
export const CourseBriefing = ({ training: { lesson, flow } }: { training: TrainingParts }) => (
  <div class={css.page}>
    <header class={css.bar}>
      <span class={css.caption}>
        <TintedIcon name="ui_sound_wave" size={58} />
        {translate('lessonIntroduction')}
      </span>
      <button type="button" class={css.skip} onClick={flow.skipBriefing}>
        {translateWithParams('skipIntroduction', { time: `${flow.secondsLeft.value}s` })}
      </button>
    </header>
    <Card lesson={lesson} />
    <img class={css.coach} src="/assets/kb_coach/coach_intro.webp" alt="" />
    <div class={css.bubble}>
      <p>{firstSentence(lesson.prepareText) || translate('prepareDefault')}</p>
    </div>
  </div>
);

function Card({ lesson }: { lesson: Lesson }) {
  const title = (lesson.courseTitle ?? lesson.title).trim();
  const facts = factsOf(lesson);
  const bodyParts = pieces(lesson.bodyPart, /[、，,;；/]+/, 4).map(optionName);
  const benefits = pieces(lesson.trainGoal, /[。；;！!\r\n]+/, 3);
  const room = useFittingLetters(lesson, 18);
  return (
    <div class={css.card} ref={room}>
      <div class={css.sections}>
        {title && (
          <section>
            <h2>{translate('briefingName')}</h2>
            <p class={css.name}>{title}</p>
          </section>
        )}
        {facts && (
          <Section icon="icon_time" title={translate('briefingDuration')}>
            <p class={css.facts}>{facts}</p>
          </Section>
        )}
        {bodyParts.length > 0 && (
          <Section icon="ui_target" title={translate('briefingBodyPart')}>
            <List class={css.parts} icon="ui_person" items={bodyParts} />
          </Section>
        )}
        {benefits.length > 0 && (
          <Section icon="ui_star" title={translate('briefingBenefits')}>
            <List class={css.benefits} icon="ui_check" items={benefits} />
          </Section>
        )}
      </div>
    </div>
  );
}

const Section = ({ icon, title, children }: { icon: string; title: string; children: ComponentChildren }) => (
  <section>
    <h2>
      <TintedIcon name={icon} class={css.icon} />
      {title}
    </h2>
    {children}
  </section>
);

const List = ({ class: className, icon, items }: { class: string | undefined; icon: string; items: string[] }) => (
  <ul class={className}>
    {items.map((item) => (
      <li key={item}>
        <TintedIcon name={icon} class={css.icon} />
        <span>{item}</span>
      </li>
    ))}
  </ul>
);

function factsOf({ durationSec, lessonCount, courseKcal = 0 }: Lesson) {
  const lessons = lessonCount > 0 && translateWithParams('briefingLessons', { count: lessonCount });
  return [rxDurationLabel(durationSec), lessons, courseKcal > 0 && `${courseKcal} kcal`].filter(Boolean).join('  |  ');
}

/** With the mark that ends it. */
const firstSentence = (text: string) => (/^[^。！？!?]*[。！？!?]?/.exec(text.trim())?.[0] ?? '').trim();

const pieces = (text: string, marks: RegExp, most: number) =>
  text
    .split(marks)
    .map((piece) => piece.trim())
    .filter(Boolean)
    .slice(0, most);
