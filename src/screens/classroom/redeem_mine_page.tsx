import { displayName, type RxCourseItem } from '../../backend/redeem_courses';
import { translate } from '../../l10n/translate';
import { PullToRefresh } from '../../ui/pull_to_refresh';
import { TintedIcon } from '../../ui/tinted_icon';
import { CardButton, WhiteCard } from '../shared/cards';
import { CoverPicture } from '../shared/cover_picture';
import { IntensityDots } from '../shared/intensity_dots';
import { Middle, PageDataView } from '../shared/page_data_view';
import { GrowingList } from './growing_list';
import type { RedeemMineController } from './redeem_mine_controller';
import { SubtitledBar } from './subtitled_bar';
import css from './redeem_mine_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/redeem_mine': object;
  }
}

export const RedeemMinePage = ({ mine }: { mine: RedeemMineController }) => (
  <main class={css.page}>
    <SubtitledBar
      title={translate('myCourses')}
      subtitle={translate('myCoursesHint')}
      actions={
        <button type="button" class={css.reports} onClick={mine.openReports}>
          {translate('myReports')}
        </button>
      }
    />
    {mine.isGuest ? (
      <Middle>
        <button type="button" class={css.logIn} onClick={mine.askToLogIn}>
          {translate('loginForCourses')}
        </button>
      </Middle>
    ) : (
      <Courses mine={mine} />
    )}
  </main>
);

const Courses = ({ mine }: { mine: RedeemMineController }) => (
  // The loading figure takes over from the sign at once.
  <PullToRefresh refresh={async () => void mine.load()} isShown={mine.courses.state.value === 'shown'}>
    <PageDataView of={mine.courses}>
      {(courses) => (
        <div class={css.content}>
          {courses.length === 0 ? (
            <WhiteCard class={css.add}>
              <span>
                <TintedIcon name="ui_add" size={64} />
              </span>
              <CardButton onClick={mine.addCourse}>{translate('addCourse')}</CardButton>
            </WhiteCard>
          ) : (
            <GrowingList of={courses} rowHeight={700}>
              {(course) => (
                <li key={course.courseCode}>
                  <CourseCard course={course} onTap={() => mine.openCourse(course)} />
                </li>
              )}
            </GrowingList>
          )}
        </div>
      )}
    </PageDataView>
  </PullToRefresh>
);

const CourseCard = ({ course, onTap }: { course: RxCourseItem; onTap: () => void }) => (
  <WhiteCard>
    <CoverPicture address={course.coverUrl} class={css.cover} instead={<TintedIcon name="ui_dumbbell" size={130} />} />
    <div class={css.facts}>
      <CardButton class={css.name} onClick={onTap}>
        {displayName(course)}
      </CardButton>
      <span>{translate('intensity')}</span>
      <IntensityDots level={course.level} size={19} gap={11} />
    </div>
  </WhiteCard>
);
