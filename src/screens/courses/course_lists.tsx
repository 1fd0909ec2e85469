import { useContext } from 'preact/hooks';
import type { CourseInfo, FindIndex2Data } from '../../backend/home_net';
import { translate, type MessageKey } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { Surroundings } from '../../ui/surroundings';
import { CourseCard } from '../shared/course_card';
import css from './course_lists.module.css';

type Given = { in: { data: FindIndex2Data } | undefined };

declare module '../../platform/navigator' {
  interface RouteMap {
    '/all_course': Given;
    '/equipment_training_course': Given;
    '/goddess_project_course': Given;
    '/strong_man_plan_course': Given;
  }
}

interface Section {
  title: MessageKey;
  courses: readonly CourseInfo[] | undefined;
  card: 'nomal3' | 'nomal4';
  hasLevel: boolean;
}

const sectionsOf = (data: FindIndex2Data | undefined): Section[] => [
  {
    title: 'tabBodyweightFitness',
    courses: data && [...data.strongManList, ...data.goddessList, ...data.aerobicFatReductionList],
    card: 'nomal3',
    hasLevel: true,
  },
  { title: 'equipmentTrainingPicks', courses: data?.equipmentTrainingList, card: 'nomal4', hasLevel: false },
  { title: 'tabFitnessAccessories', courses: data?.fitnessAccessoriesList, card: 'nomal4', hasLevel: false },
];

export function AllCoursePage({ route }: { route: Route<'/all_course'> }) {
  const openCourseInfo = useOpenCourseInfo();
  return (
    <main class={css.page}>
      <CustomAppBar title={translate('allCourses')} />
      <div class={css.scroll}>
        {sectionsOf(route.arguments?.data).map(({ title, courses, card, hasLevel }) => {
          const Card = CourseCard[card];
          return (
            <section key={title} class={css.section}>
              <h2>{translate(title)}</h2>
              <div class={css.grid}>
                {courses?.map((course) => (
                  <Card key={course.id} course={course} onTap={() => openCourseInfo(course, hasLevel)} />
                ))}
              </div>
            </section>
          );
        })}
      </div>
    </main>
  );
}

const themes = {
  '/equipment_training_course': {
    title: 'tabEquipmentTraining',
    subtitle: 'selectedCourses',
    list: 'equipmentTrainingList',
    hasLevel: false,
  },
  '/goddess_project_course': {
    title: 'goddessSeries',
    subtitle: 'goddessSubtitle',
    list: 'goddessList',
    hasLevel: true,
  },
  '/strong_man_plan_course': {
    title: 'strongManPlan',
    subtitle: 'strongManSubtitle',
    list: 'strongManList',
    hasLevel: true,
  },
} as const;

/** The courses for one kind of person or training */
export function ThemedCoursePage({ route }: { route: Route<keyof typeof themes> }) {
  const openCourseInfo = useOpenCourseInfo();
  const { title, subtitle, list, hasLevel } = themes[route.name];
  return (
    <main class={css.page}>
      <CustomAppBar title={translate(title)} />
      <div class={css.scroll}>
        <p class={css.subtitle}>{translate(subtitle)}</p>
        <div class={css.list}>
          {route.arguments?.data[list].map((course) => (
            <CourseCard.nomal1 key={course.id} course={course} onTap={() => openCourseInfo(course, hasLevel)} />
          ))}
        </div>
      </div>
    </main>
  );
}

function useOpenCourseInfo() {
  const { navigator } = useContext(Surroundings);
  return (data: CourseInfo, hasLevel: boolean) => void navigator.push('/course_info', { data, hasLevel });
}
