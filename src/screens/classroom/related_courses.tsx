import { displayName, durationLabel, levelName, type RxCourseItem } from '../../backend/redeem_courses';
import { translate } from '../../l10n/translate';
import { CardButton, WhiteCard } from '../shared/cards';
import { CoverPicture } from '../shared/cover_picture';
import css from './related_courses.module.css';

interface Props {
  courses: readonly RxCourseItem[];
  onTap: (course: RxCourseItem) => void;
}

/** What to go on with after this course */
export const RelatedCourses = ({ courses, onTap }: Props) => (
  <div class={css.list}>
    {courses.map((course) => (
      <WhiteCard key={course.courseCode} class={css.card}>
        <CoverPicture address={course.coverUrl} class={css.cover} />
        <div class={css.text}>
          <span class={css.pill}>{translate('startCoaching')}</span>
          <CardButton class={css.name} onClick={() => onTap(course)}>
            {displayName(course)}
          </CardButton>
          <p>{[course.coachName.trim(), durationLabel(course), levelName(course.level)].filter(Boolean).join(' · ')}</p>
        </div>
      </WhiteCard>
    ))}
  </div>
);
