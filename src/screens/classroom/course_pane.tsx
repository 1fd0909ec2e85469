import type { ComponentChildren } from 'preact';
import { useRef } from 'preact/hooks';
import type { RxCourseItem } from '../../backend/redeem_courses';
import { translate } from '../../l10n/translate';
import { useKeptScroll } from '../../ui/use_kept_scroll';
import { Awaited, Middle } from '../shared/page_data_view';
import { GrowingList } from './growing_list';
import type { RedeemClassroomController } from './redeem_classroom_controller';
import { RedeemCourseCard } from './redeem_course_card';
import css from './course_pane.module.css';

interface PaneProps {
  classroom: Pick<RedeemClassroomController, 'courses'>;
  /** It says something without the courses, too, should they fail to arrive. */
  standsAlone?: boolean;
  children: () => ComponentChildren;
}

/** What stands beside the rail, once the courses of the tab are there. */
export function CoursePane({ classroom: { courses }, standsAlone = false, children }: PaneProps) {
  const pane = useRef<HTMLDivElement>(null);
  const state = courses.state.value;
  const isShown = state === 'shown' || (state === 'failed' && standsAlone);
  useKeptScroll(pane, isShown);
  return (
    <div ref={pane} class={css.pane}>
      {isShown ? children() : <Awaited state={courses.state} load={courses.load} />}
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
