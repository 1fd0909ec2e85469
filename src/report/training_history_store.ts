import { batch, signal } from '@preact/signals';
import type { Clock } from '../platform/clock';
import type { Files } from '../platform/files';
import { isJsonMap, type JsonMap, textIn } from '../platform/json_fields';
import { guarded } from '../platform/log';
import type { RecordBox } from '../platform/record_box';
import type { RxReport } from '../pose/record/rx_report';
import { sessionFromJson, sessionToJson } from '../pose/record/training_session_json';
import {
  changeSession,
  sessionFromPkSummary,
  sessionFromReport,
  type TrainingSessionDetail,
} from '../pose/record/training_session_record';
import { hasComparableData, toListItem, type TrainingSessionListItem } from '../pose/record/training_session_view';
import { axesOf } from './training_settlement';

/** Of each person, and as many that belong to nobody. */
const keptSessions = 50;

/** Records also come from the server, so a path in one may lead anywhere. Ours look like this. */
const isSnapshot = (path = '') => /^training_snaps\/[\w-]+\.jpg$/.test(path);

/** What is known of a session without reading it whole. */
export interface TrainingSessionCard extends TrainingSessionListItem {
  /** The lesson and how it went: enough to find the last training of the same one. */
  readonly courseCode?: string | undefined;
  readonly lessonId?: number | undefined;
  readonly axes?: ReadonlyMap<string, number> | undefined;
  /** The classroom's id of its report, if that has arrived there. */
  readonly cloudId?: number | undefined;
}

interface Card extends TrainingSessionCard {
  /** What the classroom calls its report, too. */
  readonly reportUuid?: string | undefined;
  /** Missing if nobody was signed in. */
  readonly userId?: number | undefined;
  readonly hasComparableData: boolean;
}

type Changes = Parameters<typeof changeSession>[1] & {
  /** By the segment's `startVideoMs`; the other segments keep theirs. */
  readonly segmentAiAdvice?: ReadonlyMap<number, string> | undefined;
};

type Unsaved<Session> = Omit<Session, 'id' | 'now'> & {
  /** Of a session that was stored before it was over: it is replaced. */
  id?: string | undefined;
  /** A JPEG. */
  snapshot?: Blob | undefined;
  /** Whose it is, if that isn't whoever is signed in by now. */
  userId?: number | null | undefined;
};

/**
 * The sessions that were finished on this phone. Views that read from it are drawn again when something changes. Nothing
 * here throws: what couldn't be read or stored comes back as undefined.
 */
export class TrainingHistoryStore {
  /** Whether the classroom still waits for a session. It stays until then, however many there are. */
  isUnsent = (_id: string) => false;

  readonly #cards = signal<ReadonlyMap<string, Card>>(new Map());
  /** The sessions that were opened, saved or changed in this run. */
  readonly #details = signal<ReadonlyMap<string, TrainingSessionDetail>>(new Map());
  /** Resolves when the sessions of earlier runs are listed. Before that there seem to be none. */
  readonly ready: Promise<void>;

  constructor(
    private readonly box: RecordBox,
    private readonly files: Files,
    private readonly clock: Clock,
    private readonly user: { readonly userId: number | null },
  ) {
    this.ready = this.#readCards();
  }

  /** Newest first; those of whoever is signed in, and those that belong to nobody. */
  listSessions(): TrainingSessionCard[] {
    const { userId } = this.user;
    return this.#newestFirst().filter((card) => card.userId === undefined || card.userId === userId);
  }

  /** The session as it stands now. Older ones have to be loaded once before. */
  getDetail(id: string): TrainingSessionDetail | undefined {
    return this.#details.value.get(id);
  }

  /** Reads a session whole, so that `getDetail` has it from then on. */
  load(id: string): Promise<TrainingSessionDetail | undefined> {
    return guarded('TrainingHistory', () => this.find(id));
  }

  /** The same for whoever has to know that it is gone: rejects when it couldn't be read. */
  async find(id: string): Promise<TrainingSessionDetail | undefined> {
    if (!this.#details.peek().has(id)) {
      const record = await this.box.read(id);
      const isChangedMeanwhile = this.#details.peek().has(id);
      if (isJsonMap(record) && !isChangedMeanwhile) this.#remember(sessionFromJson(record));
    }
    return this.#details.peek().get(id);
  }

  /** Nothing is kept of a session in which nobody was seen. */
  async saveFromReport({ snapshot, userId, ...session }: Unsaved<Parameters<typeof sessionFromReport>[0]>) {
    const detail = sessionFromReport({ ...session, id: session.id ?? crypto.randomUUID() });
    const isWorthKeeping = session.report.hasComparableData && hasComparableData(detail);
    return isWorthKeeping ? this.#add(detail, snapshot, userId) : undefined;
  }

  async saveFromPkSummary({ snapshot, userId, ...session }: Unsaved<Parameters<typeof sessionFromPkSummary>[0]>) {
    if (session.scorePercent <= 0 && !session.localSummary.trim()) return undefined;
    const id = session.id ?? crypto.randomUUID();
    return this.#add(sessionFromPkSummary({ ...session, id, now: this.clock.now() }), snapshot, userId);
  }

  /**
   * Reads and writes a session in one step. What a change builds on has to come from the argument: anything read before
   * may have been changed since, by the AI's answer for one. Resolves with the session as it is then.
   */
  change(id: string, changesTo: (detail: TrainingSessionDetail) => Changes) {
    return this.#write(id, (record) => {
      if (!isJsonMap(record)) return undefined;
      const detail = sessionFromJson(record);
      return { detail: withChanges(detail, changesTo(detail)), userId: record.userId as number | undefined };
    });
  }

  async delete(id: string) {
    const snapshot = this.#cards.peek().get(id)?.snapshotPath;
    await guarded('TrainingHistory', async () => {
      await this.box.remove(id);
      batch(() => {
        this.#cards.value = without(this.#cards.value, id);
        this.#details.value = without(this.#details.value, id);
      });
      if (snapshot && isSnapshot(snapshot)) await this.files.remove(snapshot);
    });
  }

  /** For a person who has deleted one of their reports in the classroom. */
  async deleteReport({ id, reportUuid }: { id: number; reportUuid: string }) {
    const { userId } = this.user;
    await this.ready;
    for (const card of this.#cards.peek().values()) {
      const isSame = card.reportUuid && reportUuid ? card.reportUuid === reportUuid : card.cloudId === id;
      if (isSame && card.userId === userId) await this.delete(card.id);
    }
  }

  /** For a person who deletes their account. */
  async deleteAllOf(userId: number) {
    await this.ready;
    for (const card of this.#cards.peek().values()) if (card.userId === userId) await this.delete(card.id);
  }

  /** The path of a session's picture, if it is there. */
  async resolveSnapshotPath(path: string | undefined): Promise<string | undefined> {
    if (!path || !isSnapshot(path)) return undefined;
    return (await guarded('TrainingHistory', () => this.files.read(path))) && path;
  }

  async #readCards() {
    const stored = (await guarded('TrainingHistory', () => this.box.readCards())) as Map<string, Card> | undefined;
    this.#cards.value = new Map([...(stored ?? []), ...this.#cards.value]);
    for (const card of stored?.values() ?? []) {
      if (!card.hasComparableData) await this.delete(card.id);
      // Cards of earlier versions lack the key, and have it once they are written anew.
      else if (!('cloudId' in card)) await this.change(card.id, () => ({}));
    }
  }

  async #add(detail: TrainingSessionDetail, snapshot: Blob | undefined, owner = this.user.userId) {
    const userId = owner ?? undefined;
    const snapshotPath = snapshot && (await this.#keepSnapshot(detail.id, snapshot));
    const saved = await this.#write(detail.id, () => ({ detail: { ...detail, snapshotPath }, userId }));
    if (!saved && snapshotPath) await guarded('TrainingHistory', () => this.files.remove(snapshotPath));

    const ofOwner = this.#newestFirst().filter((card) => card.userId === userId);
    for (const { id } of ofOwner.slice(keptSessions)) if (!this.isUnsent(id)) await this.delete(id);
    return saved;
  }

  #keepSnapshot(id: string, snapshot: Blob): Promise<string | undefined> {
    const path = `training_snaps/${id}.jpg`;
    return guarded('TrainingHistory', async () => {
      await this.files.write(path, snapshot);
      return path;
    });
  }

  #remember(detail: TrainingSessionDetail) {
    this.#details.value = new Map(this.#details.value).set(detail.id, detail);
  }

  #newestFirst(): Card[] {
    return [...this.#cards.value.values()]
      .filter((card) => card.hasComparableData)
      .sort((a, b) => b.startedAt - a.startedAt);
  }

  async #write(
    id: string,
    next: (record: unknown) => { detail: TrainingSessionDetail; userId: number | undefined } | undefined,
  ): Promise<TrainingSessionDetail | undefined> {
    return guarded('TrainingHistory', async () => {
      let written: { detail: TrainingSessionDetail; card: Card } | undefined;
      await this.box.change(id, (record) => {
        written = undefined;
        const session = next(record);
        if (!session) return undefined;
        const { detail, userId } = session;
        written = { detail, card: { ...cardOf(detail), userId } };
        return { record: { ...sessionToJson(detail), userId } satisfies JsonMap, card: written.card };
      });
      if (!written) return undefined;
      const { detail, card } = written;
      batch(() => {
        this.#cards.value = new Map(this.#cards.value).set(id, card);
        this.#remember(detail);
      });
      return detail;
    });
  }
}

/** The lesson that a stored report is about. */
export function lessonOf({ courseCode, lessonId }: RxReport = {}) {
  return {
    courseCode: textIn(courseCode) || undefined,
    lessonId: typeof lessonId === 'number' ? Math.trunc(lessonId) : undefined,
  };
}

/** The classroom's id of a stored report. */
export function cloudIdOf({ cloudId }: RxReport = {}): number | undefined {
  return typeof cloudId === 'number' && cloudId >= 1 ? Math.trunc(cloudId) : undefined;
}

function cardOf(detail: TrainingSessionDetail): Card {
  const item = toListItem(detail);
  return {
    ...item,
    snapshotPath: isSnapshot(item.snapshotPath) ? item.snapshotPath : undefined,
    ...lessonOf(detail.rxReport),
    axes: axesOf(detail.rxReport),
    cloudId: cloudIdOf(detail.rxReport),
    reportUuid: textIn(detail.rxReport?.reportUuid) || undefined,
    hasComparableData: hasComparableData(detail),
  };
}

function withChanges(detail: TrainingSessionDetail, { segmentAiAdvice, ...changes }: Changes): TrainingSessionDetail {
  const segments = detail.segments.map((segment) => {
    return { ...segment, aiAdvice: segmentAiAdvice?.get(segment.startVideoMs) ?? segment.aiAdvice };
  });
  return changeSession(detail, { segments, ...changes });
}

function without<Value>(map: ReadonlyMap<string, Value>, id: string): ReadonlyMap<string, Value> {
  return new Map([...map].filter(([key]) => key !== id));
}
