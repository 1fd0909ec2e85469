import { useContext } from 'preact/hooks';
import { bodyParts, equipmentNames, levelName, type RxCourseItem } from '../../backend/redeem_courses';
import { translate, translateWithParams } from '../../l10n/translate';
import { Surroundings } from '../../ui/surroundings';
import { TintedIcon } from '../../ui/tinted_icon';
import { GradientButton } from '../shared/gradient_button';
import { IntensityDots } from '../shared/intensity_dots';
import { PageDataView } from '../shared/page_data_view';
import { CourseExplanation } from './course_explanation';
import { CourseHero } from './course_hero';
import { CourseLessons } from './course_lessons';
import { CourseSection } from './course_section';
import type { RedeemCourseDetailController } from './redeem_course_detail_controller';
import { RelatedCourses } from './related_courses';
import css from './redeem_course_detail_page.module.css';

interface Props {
  detail: RedeemCourseDetailController;
}

export function RedeemCourseDetailPage({ detail }: Props) {
  const { navigator } = useContext(Surroundings);
  return (
    <main class={css.page}>
      <PageDataView of={detail.course} empty={translate('courseMissing')}>
        {(course) =>
          course && (
            <>
              <Course detail={detail} course={course} />
              <CourseStartBar detail={detail} course={course} />
            </>
          )
        }
      </PageDataView>
      <button type="button" class={css.back} aria-label={translate('back')} onClick={() => navigator.back()}>
        <TintedIcon name="ui_back" size={52} />
      </button>
    </main>
  );
}

function Course({ detail, course }: Props & { course: RxCourseItem }) {
  const { navigator } = useContext(Surroundings);
  const [firstLesson] = course.lessons;
  const related = detail.related.data.value ?? [];
  return (
    <div class={css.course}>
      <CourseHero course={course} />
      <Intensity course={course} />
      <CourseSection
        title={translate('lessons')}
        hint={translate('lessonsHint')}
        link={firstLesson && { text: translate('previewFullScreen'), onClick: () => detail.playLesson(firstLesson) }}
      >
        <CourseLessons course={course} onPlay={detail.playLesson} onTrain={detail.trainLesson} />
      </CourseSection>
      <CourseExplanation course={course} />
      {related.length > 0 && (
        <CourseSection
          title={translate('recommendedCourses')}
          hint={translate('recommendedHint')}
          link={{ text: translate('allTutorials'), onClick: () => navigator.back() }}
        >
          <RelatedCourses courses={related} onTap={detail.openRelated} />
        </CourseSection>
      )}
    </div>
  );
}

/** How hard it is, what it trains and what it takes */
function Intensity({ course }: { course: RxCourseItem }) {
  const parts = bodyParts(course);
  return (
    <CourseSection title={translate('goalAndIntensity')} hint={translate('levelsHint')}>
      <div class={css.intensity}>
        {course.level > 0 && (
          <IntensityDots level={course.level} size={28} gap={10} color="var(--lime)" pale="#e0e2e4" />
        )}
        <span>{levelName(course.level)}</span>
        <ul>
          {[...parts, ...equipmentNames(course)].map((need, index) => (
            <li key={index} class={index === 0 && parts.length > 0 ? css.first : ''}>
              {need}
            </li>
          ))}
        </ul>
      </div>
    </CourseSection>
  );
}

function CourseStartBar({ detail, course }: Props & { course: RxCourseItem }) {
  const lesson = detail.resumeLesson.value;
  return (
    <div class={css.start}>
      <div>
        <b>{translateWithParams('startLesson', { index: detail.resumeIndex.value })}</b>
        {detail.lastLessonId.value !== undefined && lesson && (
          <p>{translateWithParams('lastTrained', { title: lesson.title })}</p>
        )}
      </div>
      <GradientButton compact warm onClick={detail.startTraining}>
        {translate((course.price ?? 0) > 0 ? 'continueCoaching' : 'beginNow')}
      </GradientButton>
    </div>
  );
}
