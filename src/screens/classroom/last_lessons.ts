import { anyObject } from '../../backend/lenient_fields';
import { isJsonMap } from '../../platform/json_fields';
import type { StorageService } from '../../platform/storage_service';

type Storage = Pick<StorageService, 'getObj' | 'saveObj'>;

const key = 'rx_course_progress';

/** Where someone stopped in each course, by its code. */
export class LastLessons {
  constructor(private readonly storage: Storage) {}

  lastLessonId(courseCode: string) {
    const entry = this.#all[courseCode];
    const id = isJsonMap(entry) ? entry.lessonId : undefined;
    return typeof id === 'number' ? Math.trunc(id) : undefined;
  }

  remember(courseCode: string, lessonId: number) {
    return this.storage.saveObj(key, { ...this.#all, [courseCode]: { lessonId, percent: 0 } });
  }

  get #all() {
    return this.storage.getObj(key, anyObject) ?? {};
  }
}
