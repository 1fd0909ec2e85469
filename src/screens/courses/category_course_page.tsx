import { explainDataOf } from '../../backend/course_net';
import { translate } from '../../l10n/translate';
import { StartBar } from '../shared/bottom_bar';
import { CourseCard } from '../shared/course_card';
import { ExplainSections } from '../shared/explain_sections';
import type { CategoryCourseController } from './category_course_controller';
import { CoursePage } from './course_page';
import { MoveList } from './move_list';

export function CategoryCoursePage({ course }: { course: CategoryCourseController }) {
  const { data, animCourseList, duration, kcal, canExercise } = course;
  const sections = explainDataOf(data.explain);
  const isUnknown = animCourseList.state.value === 'failed'; // Its length, too
  return (
    <CoursePage
      title={data.title}
      card={
        <CourseCard.nomal5
          course={data}
          duration={isUnknown ? undefined : duration.value}
          kcal={isUnknown ? undefined : kcal.value}
        />
      }
      parts={animCourseList}
      explanation={sections.length > 0 && <ExplainSections sections={sections} />}
      foot={
        !canExercise && (
          <StartBar disabled={!animCourseList.data.value?.length} onClick={course.startExercise}>
            {translate('startExercise')}
          </StartBar>
        )
      }
    >
      {(moves) => <MoveList moves={moves} onSelect={course.selectItem} />}
    </CoursePage>
  );
}
