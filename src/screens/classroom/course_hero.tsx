import type { ComponentChildren } from 'preact';
import { displayName, durationLabel, trainedLabel, type RxCourseItem } from '../../backend/redeem_courses';
import { translate, translateWithParams } from '../../l10n/translate';
import { clamp } from '../../platform/numbers';
import { roundHalfAway } from '../../platform/rounding';
import { TintedIcon } from '../../ui/tinted_icon';
import { CoverPicture } from '../shared/cover_picture';
import css from './course_hero.module.css';

/** The head of a course's page: its picture, who teaches it, and what it takes. */
export function CourseHero({ course }: { course: RxCourseItem }) {
  const { coverUrl, kcal } = course;
  const duration = durationLabel(course);
  return (
    <header class={css.hero}>
      <CoverPicture address={coverUrl} class={css.cover}>
        <Coach course={course} />
      </CoverPicture>
      <div class={css.about}>
        <h1>{displayName(course)}</h1>
        <p class={css.chips}>
          <Fact icon="ui_sparkle">{translate('renownedLibrary')}</Fact>
          <Fact icon="ui_person">{translate('pointTracking')}</Fact>
        </p>
        <Rating course={course} />
        <p class={css.facts}>
          {kcal !== null && kcal > 0 && <Fact icon="calories">{translateWithParams('caloriesBurnt', { kcal })}</Fact>}
          {duration && <Fact icon="icon_time">{translateWithParams('totalDuration', { duration })}</Fact>}
          <Fact icon="ui_medal">{translate('certifiedCourse')}</Fact>
        </p>
      </div>
    </header>
  );
}

function Coach({ course }: { course: RxCourseItem }) {
  const [name, title] = [course.coachName.trim(), course.coachTitle.trim()];
  if (!name) return null;
  return (
    <span class={css.coach}>
      <span aria-hidden="true">{Array.from(name)[0]}</span>
      <b>{name}</b>
      {title && <small>{title}</small>}
    </span>
  );
}

/** Rating and number of people, as far as they are known */
function Rating({ course }: { course: RxCourseItem }) {
  const rating = course.rating ?? 0;
  const trained = trainedLabel(course);
  if (rating <= 0 && !trained) return null;
  const filled = clamp(roundHalfAway(rating), 0, 5);
  return (
    <p class={css.rating}>
      {rating > 0 && (
        <>
          <span class={css.stars}>
            {[0, 1, 2, 3, 4].map((star) => (
              <TintedIcon key={star} name="ui_star_filled" size={36} class={star < filled ? css.filled : ''} />
            ))}
          </span>
          <b>{rating.toFixed(1)}</b>
        </>
      )}
      {rating > 0 && trained && ' · '}
      {trained}
    </p>
  );
}

const Fact = ({ icon, children }: { icon: string; children: ComponentChildren }) => (
  <span>
    <TintedIcon name={icon} size={32} />
    {children}
  </span>
);
