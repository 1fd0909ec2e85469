import type { ComponentChildren } from 'preact';
import { useRef } from 'preact/hooks';
import type { RxCourseItem } from '../../backend/redeem_courses';
import { translate } from '../../l10n/translate';
import { useKeptScroll } from '../../ui/use_kept_scroll';
import { Middle, PageDataView } from '../shared/page_data_view';
import css from './course_pane.module.css';
import { GrowingList } from './growing_list';
import type { RedeemClassroomController } from './redeem_classroom_controller';
import { RedeemCourseCard } from './redeem_course_card';

interface PaneProps {
  classroom: RedeemClassroomController;
  children: () => ComponentChildren;
}

/** What stands beside the rail, once the courses of the tab are there. */
export function CoursePane({ classroom, children }: PaneProps) {
  const pane = useRef<HTMLDivElement>(null);
  useKeptScroll(pane, classroom.courses.state.value === 'shown');
  return (
    <div ref={pane} class={css.pane}>
      <PageDataView of={classroom.courses}>{children}</PageDataView>
    </div>
  );
}

interface CardsProps {
  courses: readonly RxCourseItem[];
  classroom: Pick<RedeemClassroomController, 'openCourse' | 'toggleFavorite'>;
}

export const CourseCards = ({ courses, classroom }: CardsProps) =>
  courses.length === 0 ? (
    <Middle>{translate('noCourses')}</Middle>
  ) : (
    <GrowingList of={courses} rowHeight={387.7 + 27.7}>
      {(course) => (
        <li key={course.courseCode}>
          <RedeemCourseCard
            course={course}
            onTap={() => classroom.openCourse(course)}
            onFavorite={() => classroom.toggleFavorite(course)}
          />
        </li>
      )}
    </GrowingList>
  );
