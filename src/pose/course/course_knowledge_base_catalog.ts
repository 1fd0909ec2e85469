import { isJsonMap } from '../../platform/json_fields';
import { logError } from '../../platform/log';
import { CourseKnowledgeBase } from './course_knowledge_base';

const builtIn: ReadonlyMap<string, string> = new Map(
  ['01_Zhanzi_Liangliang_Baofa_Zu', 'hiit_gaoqiangdu_xunlian_reshen'].map((id) => [id, `assets/course_kb/${id}.json`]),
);

/** Finds knowledge bases: the server's first, then those that come with the app. */
export class CourseKnowledgeBaseCatalog {
  /** Asks the server for a course's document. Set when a lesson starts, for that lesson. */
  remoteLoader: ((courseId: string) => Promise<unknown>) | undefined;

  /** `undefined` remembers that there is none. */
  readonly #cache = new Map<string, CourseKnowledgeBase | undefined>();

  /** `readAsset` gives the text of a file that comes with the app. */
  constructor(private readonly readAsset: (path: string) => Promise<string>) {}

  /** Never fails. What was found stays until `invalidate`, and so does that nothing was found. */
  async load(courseId: string | undefined, contentVersion = ''): Promise<CourseKnowledgeBase | undefined> {
    if (!courseId) return undefined;
    const version = contentVersion.trim().toLowerCase();
    const key = version ? `${courseId}#${version}` : courseId;
    if (!this.#cache.has(key)) {
      const found = (await this.#loadRemote(courseId)) ?? (await this.#loadBuiltIn(courseId));
      this.#cache.set(key, found);
    }
    return this.#cache.get(key);
  }

  async loadByKbId(kbId: string): Promise<CourseKnowledgeBase | undefined> {
    const wanted = kbId.trim();
    if (!wanted) return undefined;
    const cached = [...this.#cache.values()].find((one) => one?.kbId === wanted);
    if (cached) return cached;
    for (const courseId of builtIn.keys()) {
      const one = await this.load(courseId);
      if (one?.kbId === wanted) return one;
    }
    return undefined;
  }

  /** Without loading: a course that only the server knows counts once it has been loaded. */
  hasKnowledgeBase(courseId: string | undefined): boolean {
    if (!courseId) return false;
    return this.#keysOf(courseId).some((key) => this.#cache.get(key)) || builtIn.has(courseId);
  }

  invalidate(courseId: string | undefined) {
    if (courseId) for (const key of this.#keysOf(courseId)) this.#cache.delete(key);
  }

  #keysOf(courseId: string) {
    return [...this.#cache.keys()].filter((key) => key === courseId || key.startsWith(`${courseId}#`));
  }

  async #loadRemote(courseId: string): Promise<CourseKnowledgeBase | undefined> {
    try {
      return read(await this.remoteLoader?.(courseId));
    } catch (error) {
      logFailure(`remote load failed ${courseId}`, error);
      return undefined;
    }
  }

  async #loadBuiltIn(courseId: string): Promise<CourseKnowledgeBase | undefined> {
    const path = builtIn.get(courseId);
    if (!path) return undefined;
    try {
      return read(JSON.parse(await this.readAsset(path)));
    } catch (error) {
      logFailure(`load failed ${courseId}`, error);
      return undefined;
    }
  }
}

function read(document: unknown): CourseKnowledgeBase | undefined {
  return isJsonMap(document) ? new CourseKnowledgeBase(document) : undefined;
}

function logFailure(what: string, error: unknown) {
  logError('CourseKB', `${what}: ${error instanceof Error ? error.stack : error}`);
}
