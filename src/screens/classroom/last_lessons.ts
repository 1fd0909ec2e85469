import { anyObject } from '../../backend/lenient_fields';
import { isJsonMap } from '../../platform/json_fields';
import type { StorageService } from '../../platform/storage_service';
import type { UserStore } from '../../stores/user_store';

const key = 'rx_course_progress';

/**
 * The lesson that people trained last in each course, by its code. It waits for them over a logout, so an entry says whose
 * it is; those of old versions don't.
 */
export class LastLessons {
  constructor(
    private readonly storage: Pick<StorageService, 'getObj' | 'saveObj'>,
    private readonly user: Pick<UserStore, 'userId'>,
  ) {}

  lastLessonId(courseCode: string) {
    const entry = this.#all[courseCode];
    if (!isJsonMap(entry) || typeof entry.lessonId !== 'number') return undefined;
    const isTheirs = entry.userId === undefined || entry.userId === this.user.userId;
    return isTheirs ? Math.trunc(entry.lessonId) : undefined;
  }

  remember(courseCode: string, lessonId: number) {
    const entry = { lessonId, percent: 0, userId: this.user.userId };
    return this.storage.saveObj(key, { ...this.#all, [courseCode]: entry });
  }

  /** For a person who deletes their account */
  forget(userId: number) {
    const others = Object.entries(this.#all).filter(([, entry]) => !isJsonMap(entry) || entry.userId !== userId);
    return this.storage.saveObj(key, Object.fromEntries(others));
  }

  get #all() {
    return this.storage.getObj(key, anyObject) ?? {};
  }
}
