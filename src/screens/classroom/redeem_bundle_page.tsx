import { useSignal } from '@preact/signals';
import { useContext } from 'preact/hooks';
import type { CourseBundle } from '../../backend/redeem_catalogue';
import type { RxCourseItem } from '../../backend/redeem_courses';
import { translate, translateWithParams } from '../../l10n/translate';
import { Surroundings } from '../../ui/surroundings';
import { TintedIcon } from '../../ui/tinted_icon';
import { Middle } from '../shared/page_data_view';
import { bundleIdOf, bundleItemIdOf, findBundle } from './classroom_bundles';
import { CourseCards, CoursePane } from './course_pane';
import { LeftRail } from './left_rail';
import { PaneHead } from './pane_head';
import type { RedeemClassroomController } from './redeem_classroom_controller';
import css from './redeem_bundle_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/redeem_bundle': { in: { bundleId: string } };
  }
}

interface Props {
  classroom: RedeemClassroomController;
  bundleId: string;
}

/** A series: its topics, and the courses of each. */
export function RedeemBundlePage({ classroom, bundleId }: Props) {
  const { navigator } = useContext(Surroundings);
  const bundles = classroom.bundles.value;
  const bundle = findBundle(bundles, bundleId);
  const courses = classroom.courses.data.value?.filter((course) => bundleIdOf(course, bundles) === bundleId);
  return (
    <main class={css.page}>
      <header class={css.head}>
        <button type="button" class={css.back} aria-label={translate('back')} onClick={() => navigator.back()}>
          <TintedIcon name="ui_back" size={48} />
        </button>
        {bundle && (
          <div class={css.title}>
            <h1>{bundle.name}</h1>
            <p>
              {bundle.nameEn && `${bundle.nameEn} · `}
              {translateWithParams('bundleSummary', { items: bundle.items.length, courses: courses?.length ?? '--' })}
            </p>
          </div>
        )}
      </header>
      {bundle ? (
        <Topics classroom={classroom} bundle={bundle} courses={courses} />
      ) : (
        <Middle>{translate('bundleMissing')}</Middle>
      )}
    </main>
  );
}

interface TopicsProps {
  classroom: RedeemClassroomController;
  bundle: CourseBundle;
  /** Of all its topics, once they have arrived */
  courses: RxCourseItem[] | undefined;
}

function Topics({ classroom, bundle, courses }: TopicsProps) {
  const selectedIndex = useSignal(0);
  const item = bundle.items[selectedIndex.value];
  if (!item) return <Middle>{translate('noCourses')}</Middle>;

  const bundles = classroom.bundles.value;
  const itsCourses = courses?.filter((course) => bundleItemIdOf(course, bundles) === item.id);
  return (
    <>
      <PaneHead
        title={item.name}
        note={translateWithParams('bundleCoach', { count: itsCourses?.length ?? '--', coach: item.coach })}
      />
      <div class={css.columns}>
        <LeftRail
          label={translate('bundleTopics')}
          entries={bundle.items.map(({ id, name, coach }) => ({ key: id, label: name, note: coach }))}
          index={selectedIndex.value}
          onSelect={(index) => (selectedIndex.value = index)}
        />
        <CoursePane key={item.id} classroom={classroom}>
          {() => <CourseCards classroom={classroom} courses={itsCourses ?? []} />}
        </CoursePane>
      </div>
    </>
  );
}
