import { useContext, useRef } from 'preact/hooks';
import { displayName, levelName, optionName, type RxCourseItem } from '../../backend/redeem_courses';
import { locale, translate, type MessageKey } from '../../l10n/translate';
import { KoLoadingView } from '../../ui/ko_loading_view';
import { Surroundings } from '../../ui/surroundings';
import { TintedIcon } from '../../ui/tinted_icon';
import { BottomBar } from '../shared/bottom_bar';
import { CardButton, WhiteCard } from '../shared/cards';
import { Chips } from '../shared/chips';
import { CoverPicture } from '../shared/cover_picture';
import { GradientButton } from '../shared/gradient_button';
import { Middle, PageDataView } from '../shared/page_data_view';
import { courseFacts } from './course_facts';
import { GrowingList } from './growing_list';
import type { RedeemClassroomController } from './redeem_classroom_controller';
import { anyValue, type FilterKind, type RedeemFilterController } from './redeem_filter_controller';
import css from './redeem_filter_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/redeem_filter': object;
  }
}

interface Props {
  filter: RedeemFilterController;
  openCourse: RedeemClassroomController['openCourse'];
}

export function RedeemFilterPage({ filter, openCourse }: Props) {
  const page = useRef<HTMLDivElement>(null);
  const found = useRef<HTMLElement>(null);
  // Not `scrollIntoView`, which could move what lies around the page.
  const scrollToResults = () => page.current!.scrollTo({ top: found.current!.offsetTop, behavior: 'smooth' });
  return (
    <main class={css.page}>
      <div ref={page} class={css.scrolling}>
        <Head />
        <Groups filter={filter} />
        <header ref={found} class={css.found}>
          <Found count={filter.results.data.value?.length ?? '--'} />
          <span>{translate('sorted')}</span>
        </header>
        <Results filter={filter} openCourse={openCourse} />
      </div>
      <BottomBar>
        <button type="button" class={css.reset} onClick={filter.reset}>
          {translate('reset')}
        </button>
        <GradientButton warm onClick={scrollToResults}>
          {translate('viewChosenCourses')}
        </GradientButton>
      </BottomBar>
    </main>
  );
}

function Head() {
  const { navigator } = useContext(Surroundings);
  return (
    <header class={css.head}>
      <button type="button" class={css.back} aria-label={translate('back')} onClick={() => navigator.back()}>
        <TintedIcon name="ui_back" />
      </button>
      <h1>{translate('filter')}</h1>
      <p>
        {translate('renownedCourses')}
        <br />
        {translate('combinedSearch')}
      </p>
    </header>
  );
}

interface Group {
  kind: FilterKind;
  icon: string;
  title: MessageKey;
  hint: MessageKey;
  options: (filter: RedeemFilterController) => (readonly [value: string, text: string])[];
}

const named = (names: readonly string[]) => names.map((name) => [name, optionName(name)] as const);

const groups: Group[] = [
  {
    kind: 'category',
    icon: 'ui_grid',
    title: 'courseTopic',
    hint: 'courseTopicHint',
    options: ({ bundles }) =>
      bundles.value.map(({ id, name, nameEn }) => [id, (locale.value === 'en' && nameEn) || name]),
  },
  {
    kind: 'duration',
    icon: 'icon_time',
    title: 'duration',
    hint: 'durationHint',
    options: () => [
      ['le10', translate('durationTen')],
      ['m15_20', translate('durationFifteen')],
      ['ge30', translate('durationThirty')],
    ],
  },
  {
    kind: 'level',
    icon: 'ui_star',
    title: 'difficulty',
    hint: 'levelsHint',
    options: () => [1, 2, 3, 4, 5].map((level) => [String(level), levelName(level)]),
  },
  {
    kind: 'bodyPart',
    icon: 'ui_target',
    title: 'bodyPart',
    hint: 'bodyPartHint',
    options: ({ bodyParts }) => named(bodyParts.value),
  },
  {
    kind: 'brand',
    icon: 'ui_medal',
    title: 'brand',
    hint: 'brandHint',
    options: ({ brands }) => [[anyValue, translate('allBrands')], ...brands.value],
  },
  {
    kind: 'equipment',
    icon: 'ui_dumbbell',
    title: 'equipment',
    hint: 'equipmentHint',
    options: ({ equipment }) => named(equipment.value),
  },
];

function Groups({ filter }: Pick<Props, 'filter'>) {
  return groups.map(({ kind, icon, title, hint, options }) => {
    const chosen = filter.chosen.value[kind];
    return (
      <section key={kind} class={css.group}>
        <h2>
          <TintedIcon name={icon} size={48} />
          {translate(title)}
          <small>{translate(hint)}</small>
        </h2>
        <Chips
          label={translate(title)}
          options={options(filter)}
          chosen={chosen.length > 0 ? chosen : anyValue}
          onTap={(value) => filter.toggle(kind, value)}
        />
      </section>
    );
  });
}

/** The number stands out of its sentence. */
function Found({ count }: { count: number | '--' }) {
  const [before, after] = translate('coursesMatched').split('@count');
  return (
    <h2 aria-live="polite">
      {before}
      <b>{count}</b>
      {after}
    </h2>
  );
}

function Results({ filter, openCourse }: Props) {
  if (filter.isLoading.value) {
    return (
      <Middle>
        <KoLoadingView size={132.9} />
      </Middle>
    );
  }
  return (
    <PageDataView of={filter.results} empty={translate('noCourses')}>
      {(courses) => (
        <GrowingList of={courses} rowHeight={230}>
          {(course) => (
            <li key={course.courseCode}>
              <FilterRow course={course} onTap={() => openCourse(course)} />
            </li>
          )}
        </GrowingList>
      )}
    </PageDataView>
  );
}

function FilterRow({ course, onTap }: { course: RxCourseItem; onTap: () => void }) {
  const facts = Object.values(courseFacts(course)).filter(Boolean);
  return (
    <WhiteCard class={css.row}>
      <CoverPicture address={course.coverUrl} class={css.cover} />
      <div>
        <CardButton class={css.name} onClick={onTap}>
          {displayName(course)}
        </CardButton>
        {facts.length > 0 && <p>{facts.join('   ')}</p>}
      </div>
      <span class={css.start} aria-hidden>
        {translate('followAlong')}
      </span>
    </WhiteCard>
  );
}
