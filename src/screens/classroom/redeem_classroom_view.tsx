import { useContext } from 'preact/hooks';
import { translate, translateWithParams } from '../../l10n/translate';
import { Surroundings } from '../../ui/surroundings';
import { TintedIcon } from '../../ui/tinted_icon';
import { PageDataView } from '../shared/page_data_view';
import { BundleCard } from './bundle_card';
import { CourseCards, CoursePane } from './course_pane';
import { FreeCourses } from './free_courses';
import { LeaderboardEntry } from './leaderboard_entry';
import { LeftRail } from './left_rail';
import { PaneHead } from './pane_head';
import type { RedeemClassroomController } from './redeem_classroom_controller';
import css from './redeem_classroom_view.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/redeem_classroom': object;
  }
}

interface Props {
  classroom: RedeemClassroomController;
  showBack?: boolean;
}

/** All courses of the classroom: a tab of the main page, and a page of its own. */
export const RedeemClassroomView = ({ classroom, showBack }: Props) => (
  <div class={css.view}>
    <Head showBack={showBack} />
    <PageDataView of={classroom.catalogue}>
      {() => (
        <>
          <Search classroom={classroom} />
          <Count classroom={classroom} />
          <div class={css.columns}>
            <LeftRail
              label={translate('courseTopic')}
              entries={classroom.tabs.value}
              index={classroom.tabIndex.value}
              onSelect={classroom.selectTab}
            />
            <RightPane classroom={classroom} />
          </div>
        </>
      )}
    </PageDataView>
  </div>
);

export const RedeemClassroomPage = ({ classroom }: Props) => (
  <main class={css.page}>
    <RedeemClassroomView classroom={classroom} showBack />
  </main>
);

function Head({ showBack }: Pick<Props, 'showBack'>) {
  const { navigator } = useContext(Surroundings);
  return (
    <header class={css.head}>
      {showBack && (
        <button type="button" class={css.back} aria-label={translate('back')} onClick={() => navigator.back()}>
          <TintedIcon name="ui_back" />
        </button>
      )}
      <h1>{translate('tabAiClass')}</h1>
      <LeaderboardEntry onTap={() => navigator.push('/training_leaderboard')} />
    </header>
  );
}

function Search({ classroom }: Props) {
  const { navigator } = useContext(Surroundings);
  return (
    <form
      class={css.search}
      role="search"
      onSubmit={(event) => {
        event.preventDefault();
        (document.activeElement as HTMLElement).blur(); // The keyboard would cover what was found.
      }}
    >
      <TintedIcon name="ui_search" size={48} />
      <input
        type="search"
        enterkeyhint="search"
        placeholder={translate('searchTutorials')}
        aria-label={translate('searchTutorials')}
        value={classroom.keyword}
        onInput={({ currentTarget }) => classroom.setKeyword(currentTarget.value)}
      />
      <button type="button" onClick={() => navigator.push('/redeem_filter')}>
        <TintedIcon name="ui_filter" size={44} />
        {translate('filter')}
      </button>
    </form>
  );
}

function Count({ classroom }: Props) {
  const { label } = classroom.currentTab.value;
  return (
    <PaneHead
      title={label === '全部' ? translate('allTutorials') : label}
      note={translateWithParams('courseCount', { count: classroom.courseCount.value ?? '--' })}
      instead={classroom.isFreeTab.value ? <span>{translate('withoutPoseComparison')}</span> : undefined}
    />
  );
}

function RightPane({ classroom }: Props) {
  const { navigator } = useContext(Surroundings);
  const { key } = classroom.currentTab.value;
  const showsBundles = key === 'all' && !classroom.isSearching.value;
  return (
    <CoursePane key={`${key} ${showsBundles}`} classroom={classroom} standsAlone={showsBundles}>
      {() => {
        if (key === 'free') return <FreeCourses classroom={classroom} />;
        if (!showsBundles) return <CourseCards classroom={classroom} courses={classroom.visibleCourses.value} />;
        return (
          <div class={css.bundles}>
            {classroom.bundles.value.map((bundle) => (
              <BundleCard
                key={bundle.id}
                bundle={bundle}
                onTap={() => navigator.push('/redeem_bundle', { bundleId: bundle.id })}
              />
            ))}
          </div>
        );
      }}
    </CoursePane>
  );
}
