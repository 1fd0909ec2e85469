import { batch, signal } from '@preact/signals';
import type { CourseBundle } from '../../backend/redeem_catalogue';
import type { RxCourseItem } from '../../backend/redeem_courses';
import type { RedeemNet } from '../../backend/redeem_net';
import { connectionFailure, type Reply } from '../../backend/reply';
import { toggled } from '../shared/chips';
import { PageData, silently } from '../shared/page_data';
import { builtInCourseBundles, bundleIdOf } from './classroom_bundles';

export type FilterKind = 'category' | 'duration' | 'level' | 'bodyPart' | 'brand' | 'equipment';

/** What was tapped of each kind, in that order */
type Chosen = Readonly<Record<FilterKind, readonly string[]>>;
const nothing: Chosen = { category: [], duration: [], level: [], bodyPart: [], brand: [], equipment: [] };

/** Takes back what was chosen of a kind. */
export const anyValue = '';

type Courses = Pick<RedeemNet, 'bundles' | 'opts' | 'courses'>;

export class RedeemFilterController {
  readonly chosen = signal(nothing);
  /** The backend's own choices take the place of these, kind by kind. */
  readonly bundles = signal<readonly CourseBundle[]>(builtInCourseBundles);
  readonly bodyParts = signal(['全身燃脂', '核心塑形', '臀腿线条', '肩背体态', '产后恢复']);
  readonly brands = signal<(readonly [value: string, label: string])[]>([
    ['tarvex', 'Kestune'],
    ['orvane', 'Orvane'],
  ]);
  readonly equipment = signal(['徒手自重', '动感单车', '健身滑板', '智能跳绳']);

  /** While a new choice is looked for, the number of courses found before stays. */
  readonly isLoading = signal(true);
  readonly results = new PageData<RxCourseItem[]>((turn) => this.#search(turn), silently);

  constructor(private readonly net: Courses) {}

  onInit = () => this.results.load();
  onClose = () => this.results.onClose();

  toggle = (kind: FilterKind, value: string) =>
    this.#choose({ [kind]: value === anyValue ? [] : toggled(this.chosen.value[kind], value) });
  reset = () => this.#choose(nothing);

  #choose(change: Partial<Chosen>) {
    this.chosen.value = { ...this.chosen.value, ...change };
    return this.results.load();
  }

  async #search(turn: AbortSignal): Promise<Reply<RxCourseItem[]>> {
    this.isLoading.value = true;
    await this.#loadChoices(turn);
    if (turn.aborted) return connectionFailure(turn);
    const { category, duration, ...others } = this.chosen.value;
    const reply = await this.net.courses({
      durationBucket: duration.join(),
      level: others.level.join(),
      bodyPart: others.bodyPart.join(),
      brand: others.brand.join(),
      equipment: others.equipment.join(),
    });
    if (!turn.aborted) this.isLoading.value = false;
    if (!reply.ok || category.length === 0) return reply;

    const isChosen = (course: RxCourseItem) => category.includes(bundleIdOf(course, this.bundles.value) ?? '');
    return { ok: true, data: reply.data.filter(isChosen) };
  }

  async #loadChoices(turn: AbortSignal) {
    const bundles = await this.net.bundles();
    if (turn.aborted || !bundles.ok) return;
    if (bundles.data.length > 0) this.bundles.value = bundles.data;

    const options = await this.net.opts();
    if (turn.aborted || !options.ok) return;
    const of = (wanted: string) => options.data.filter(({ kind }) => kind === wanted);
    const names = (kind: string) => of(kind).flatMap(({ name }) => name || []);
    const brands = of('brand').flatMap(({ optValue, name }) => (optValue ? [[optValue, name] as const] : []));
    batch(() => {
      if (names('body').length > 0) this.bodyParts.value = names('body');
      if (names('gear').length > 0) this.equipment.value = names('gear');
      if (brands.length > 0) this.brands.value = brands;
    });
  }
}
