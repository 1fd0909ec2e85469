import { computed, signal } from '@preact/signals';
import type { CourseInfo, FindIndex2Data, HomeNet } from '../../backend/home_net';
import type { CourseBundle, RxDiscoverData } from '../../backend/redeem_catalogue';
import { displayName, type RxCourseItem } from '../../backend/redeem_courses';
import type { RedeemNet } from '../../backend/redeem_net';
import type { Reply } from '../../backend/reply';
import { translate, type MessageKey } from '../../l10n/translate';
import type { Navigator } from '../../platform/navigator';
import type { LoginQuestion } from '../shared/login_question';
import { PageData, silently } from '../shared/page_data';
import { showFailure } from '../shared/show_failure';
import { builtInCourseBundles } from './classroom_bundles';

interface RedeemCategoryTab {
  /** `all`, `free`, or `cat:` and the number of a category */
  key: string;
  label: string;
}

interface FreeCourseSection {
  title: MessageKey;
  courses: CourseInfo[];
  /** Only these tell how hard they are. */
  hasLevel: boolean;
}

interface Catalogue {
  categories: RxDiscoverData['categories'];
  bundles: readonly CourseBundle[];
}

type Courses = Pick<RedeemNet, 'discover' | 'bundles' | 'courses' | 'toggleFavorite'>;

const contains = (keyword: string) => (text: string | null) => text?.toLowerCase().includes(keyword) ?? false;

/** The classroom as its tab, its page and the pages opened from there show it: there is one for all of them. */
export class RedeemClassroomController {
  readonly catalogue = new PageData<Catalogue>(() => this.#askCatalogue(), silently);
  /** Those of the current tab */
  readonly courses = new PageData<RxCourseItem[]>(() => this.#askCourses(), silently);
  readonly freeData = new PageData<FindIndex2Data | null>(() => this.home.appFindIndex2(), silently);
  readonly tabIndex = signal(0);
  readonly keyword = signal('');

  readonly bundles = computed(() => this.catalogue.data.value?.bundles ?? builtInCourseBundles);
  readonly tabs = computed((): RedeemCategoryTab[] => [
    { key: 'all', label: translate('allTutorials') },
    { key: 'free', label: translate('freeCourses') },
    ...(this.catalogue.data.value?.categories ?? []).map(({ id, name }) => ({ key: `cat:${id}`, label: name })),
  ]);
  readonly currentTab = computed(() => this.tabs.value[this.tabIndex.value] ?? this.tabs.value[0]!);
  readonly isFreeTab = computed(() => this.currentTab.value.key === 'free');

  readonly #search = computed(() => this.keyword.value.trim().toLowerCase());
  readonly isSearching = computed(() => this.#search.value !== '');
  readonly visibleCourses = computed(() => {
    const isFound = contains(this.#search.value);
    return (this.courses.data.value ?? []).filter((course) => searched(course).some(isFound));
  });
  readonly freeSections = computed((): FreeCourseSection[] => {
    const data = this.freeData.data.value;
    if (!data) return [];
    const isFound = contains(this.#search.value);
    const bodyweight = [...data.strongManList, ...data.goddessList, ...data.aerobicFatReductionList];
    const sections: FreeCourseSection[] = [
      { title: 'tabBodyweightFitness', courses: bodyweight, hasLevel: true },
      { title: 'tabEquipmentTraining', courses: data.equipmentTrainingList, hasLevel: false },
      { title: 'tabFitnessAccessories', courses: data.fitnessAccessoriesList, hasLevel: false },
    ];
    return sections
      .map((section) => ({
        ...section,
        courses: section.courses.filter(({ title, content, explain }) => [title, content, explain].some(isFound)),
      }))
      .filter(({ courses }) => courses.length > 0);
  });
  /** As many as the current tab finds. Undefined until they have arrived. */
  readonly courseCount = computed(() => {
    const { data } = this.isFreeTab.value ? this.freeData : this.courses;
    if (data.value === undefined) return undefined;
    return this.isFreeTab.value
      ? this.freeSections.value.reduce((sum, { courses }) => sum + courses.length, 0)
      : this.visibleCourses.value.length;
  });

  /** Bookmarks whose change is on its way: a second tap would flip them back. */
  readonly #flipping = new Set<string>();
  #stopFollowing = () => {};

  constructor(
    private readonly net: Courses,
    private readonly home: Pick<HomeNet, 'appFindIndex2'>,
    private readonly login: Pick<LoginQuestion, 'requireLoginThen'>,
    private readonly navigator: Navigator,
  ) {}

  onInit() {
    this.#stopFollowing = this.catalogue.data.subscribe((catalogue) => {
      if (!catalogue) return;
      if (this.tabIndex.value >= this.tabs.value.length) this.tabIndex.value = 0;
      void this.#loadCurrentList();
    });
    void this.catalogue.load();
  }

  selectTab = (index: number) => {
    if (index === this.tabIndex.value) return;
    this.tabIndex.value = index;
    void this.#loadCurrentList();
  };

  setKeyword = (keyword: string) => {
    this.keyword.value = keyword;
  };

  openCourse = ({ courseCode }: Pick<RxCourseItem, 'courseCode'>) => {
    const open = () => this.navigator.push('/redeem_course', { courseCode });
    return this.login.requireLoginThen(async () => {
      await open();
      void this.#loadCurrentList(); // It may have been marked there.
    }, open);
  };

  openFreeCourse = (data: CourseInfo, hasLevel: boolean) => {
    const open = () => this.navigator.push('/course_info', { data, hasLevel });
    return this.login.requireLoginThen(open, open);
  };

  toggleFavorite = (course: RxCourseItem) =>
    this.login.requireLoginThen(async () => {
      const reply = await this.flipFavorite(course);
      if (reply && !reply.ok) showFailure(reply);
    });

  /** Undefined while an earlier tap on the same bookmark is under way. */
  async flipFavorite({ courseCode }: Pick<RxCourseItem, 'courseCode'>): Promise<Reply<boolean> | undefined> {
    if (this.#flipping.has(courseCode)) return undefined;
    this.#flipping.add(courseCode);
    const reply = await this.net.toggleFavorite(courseCode);
    this.#flipping.delete(courseCode);
    if (reply.ok) {
      this.courses.data.value = this.courses.data.value?.map((course) =>
        course.courseCode === courseCode ? { ...course, favorited: reply.data } : course,
      );
    }
    return reply;
  }

  onClose() {
    this.#stopFollowing();
    this.catalogue.onClose();
    this.courses.onClose();
    this.freeData.onClose();
  }

  async #askCatalogue(): Promise<Reply<Catalogue>> {
    const discovered = await this.net.discover();
    if (!discovered.ok) return discovered;
    const sent = await this.net.bundles();
    const bundles = sent.ok && sent.data.length > 0 ? sent.data : this.bundles.peek();
    return { ok: true, data: { categories: discovered.data.categories, bundles } };
  }

  #loadCurrentList() {
    if (this.isFreeTab.value && !this.freeData.data.value) void this.freeData.loadAnother();
    return this.courses.loadAnother();
  }

  async #askCourses(): Promise<Reply<RxCourseItem[]>> {
    const { key } = this.currentTab.peek();
    if (key === 'free') return { ok: true, data: [] };
    return this.net.courses(key === 'all' ? {} : { categoryId: key.slice('cat:'.length) });
  }
}

const searched = (course: RxCourseItem) => [
  displayName(course),
  course.subtitle,
  course.categoryNames,
  course.coachName,
  course.equipment,
  course.courseCode,
  course.trainGoal,
  course.prepareText,
  course.explainText,
];
