import { translate } from '../../l10n/translate';
import { CardButton, WhiteCard } from '../shared/cards';
import { CoverPicture } from '../shared/cover_picture';
import { Middle, PageDataView } from '../shared/page_data_view';
import type { RedeemClassroomController } from './redeem_classroom_controller';
import css from './free_courses.module.css';

/** The courses that are open to everyone, in up to three sections of tiles */
export const FreeCourses = ({ classroom }: { classroom: RedeemClassroomController }) => (
  <PageDataView of={classroom.freeData} empty={translate('noFreeCourses')}>
    {() => {
      const sections = classroom.freeSections.value;
      if (sections.length === 0) {
        return <Middle>{translate(classroom.isSearching.value ? 'noFreeCoursesFound' : 'noFreeCourses')}</Middle>;
      }
      return sections.map(({ title, courses, hasLevel }) => (
        <section key={title} class={css.section}>
          <h2>{translate(title)}</h2>
          <div class={css.tiles}>
            {courses.map((course) => (
              <WhiteCard key={course.id} class={css.tile}>
                <CoverPicture address={course.imageUrl} class={css.cover}>
                  <b class={css.badge}>{translate('freeBadge')}</b>
                </CoverPicture>
                <CardButton class={css.title} onClick={() => classroom.openFreeCourse(course, hasLevel)}>
                  {course.title}
                </CardButton>
              </WhiteCard>
            ))}
          </div>
        </section>
      ));
    }}
  </PageDataView>
);
