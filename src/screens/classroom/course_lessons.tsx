import { durationLabel, type RxCourseItem, type RxLessonItem } from '../../backend/redeem_courses';
import { translate, translateWithParams } from '../../l10n/translate';
import { OmbrelStickFigure } from '../../ui/ombrel_stick_figure';
import { TintedIcon } from '../../ui/tinted_icon';
import { CardButton, WhiteCard } from '../shared/cards';
import { CoverPicture } from '../shared/cover_picture';
import css from './course_lessons.module.css';

interface Props {
  course: RxCourseItem;
  /** Shows only the video. */
  onPlay: (lesson: RxLessonItem) => void;
  onTrain: (lesson: RxLessonItem) => void;
}

export function CourseLessons({ course, onPlay, onTrain }: Props) {
  if (course.lessons.length === 0) return <p class={css.none}>{translate('noLessons')}</p>;
  return (
    <WhiteCard>
      <ol class={css.lessons}>
        {course.lessons.map((lesson, index) => {
          const title = lesson.title || translate('untitledLesson');
          const duration = durationLabel(lesson);
          return (
            <li key={lesson.id}>
              <CoverPicture address={lesson.coverUrl || course.coverUrl} class={css.thumbnail}>
                <b>{String(index + 1).padStart(2, '0')}</b>
              </CoverPicture>
              <div class={css.about}>
                <CardButton class={css.title} onClick={() => onPlay(lesson)}>
                  {title}
                </CardButton>
                {duration && <p>{duration}</p>}
              </div>
              <button
                type="button"
                class={css.round}
                aria-label={translateWithParams('previewLesson', { title })}
                onClick={() => onPlay(lesson)}
              >
                <TintedIcon name="ui_play" size={48} />
              </button>
              <button
                type="button"
                class={`${css.round} ${css.train}`}
                aria-label={translateWithParams('trainLesson', { title })}
                onClick={() => onTrain(lesson)}
              >
                <OmbrelStickFigure index={1} color="currentColor" width="50%" height="60%" />
              </button>
            </li>
          );
        })}
      </ol>
    </WhiteCard>
  );
}
