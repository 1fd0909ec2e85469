import { computed } from '@preact/signals';
import type { AnimCourse, CategoryCourse, CourseNet } from '../../backend/course_net';
import { getCalorieByMet } from '../../devices/workout';
import type { Navigator } from '../../platform/navigator';
import type { UserStore } from '../../stores/user_store';
import type { CourseTraining } from './course_training';
import { listData } from './list_data';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/category_course': { in: { data: CategoryCourse } };
  }
}

interface Needs {
  net: Pick<CourseNet, 'queryAnimCourse'>;
  user: Pick<UserStore, 'currentWeight'>;
  navigator: Pick<Navigator, 'push'>;
  training: Pick<CourseTraining, 'train'>;
}

/** A course made of moves: either trained as a whole, or a choice of moves to be trained one by one. */
export class CategoryCourseController {
  readonly animCourseList = listData(() => this.#ask());
  /** Seconds of the whole course. Moves of unknown length are left out. */
  readonly duration = computed(() => this.#total((_, milliseconds) => milliseconds / 1000));
  readonly kcal = computed(() =>
    this.#total(({ mets }, milliseconds) => getCalorieByMet(this.needs.user, mets ?? 0, milliseconds)),
  );

  constructor(
    readonly data: CategoryCourse,
    private readonly needs: Needs,
  ) {}

  /** Its moves may be started one by one. */
  get canExercise() {
    return this.data.type === '动作分类';
  }

  onInit() {
    void this.animCourseList.load();
  }

  onClose() {
    this.animCourseList.onClose();
  }

  selectItem = (data: AnimCourse) =>
    void this.needs.navigator.push('/anim_course', { data, canExercise: this.canExercise });

  startExercise = () => {
    const { imageUrl, title, level, breakTime } = this.data;
    const animCourseList = this.animCourseList.data.value;
    if (!animCourseList?.length) return;
    void this.needs.training.train({
      imageUrl,
      title,
      level: level ?? 0,
      rounds: this.#rounds,
      animCourseList,
      type: '分类视频',
      breakTime: breakTime ?? 0,
    });
  };

  get #rounds() {
    return this.data.rounds ?? 1;
  }

  async #ask() {
    const { anims, loops } = this.data;
    if (!anims) return { ok: true, data: [] } as const; // Without ids it would be a question for every move there is.
    const reply = await this.needs.net.queryAnimCourse(anims, '');
    return reply.ok ? { ...reply, data: withLoops(reply.data ?? [], { anims, loops }) } : reply;
  }

  #total(of: (move: AnimCourse, milliseconds: number) => number) {
    const moves = this.animCourseList.data.value ?? [];
    const round = moves.reduce(
      (sum, move) => sum + of(move, (move.lengthInMilliseconds ?? 0) * (move.loopTimes ?? 1)),
      0,
    );
    return Math.ceil(round * this.#rounds);
  }
}

/** Where the course doesn't say how often a move is played, the move itself does. */
export function withLoops(
  moves: readonly AnimCourse[],
  { anims, loops }: { anims: string; loops: string | null },
): AnimCourse[] {
  const ids = anims.split(',').map((id) => id.trim());
  const counts = loops?.split(',') ?? [];
  return moves.map((move, place) => {
    const isOneMissing = moves.length < ids.length; // Those behind it keep their own counts.
    const count = counts[isOneMissing ? ids.indexOf(String(move.id)) : place]?.trim() ?? '';
    return { ...move, loopTimes: /^\d+$/.test(count) ? Number(count) : (move.loopTimes ?? 1) };
  });
}
