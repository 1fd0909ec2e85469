import { computed, signal } from '@preact/signals';
import type { RedeemNet } from '../../backend/redeem_net';
import { when } from '../../backend/redeem_reports';
import type { Clock } from '../../platform/clock';
import { decodeJsonMap } from '../../platform/json_fields';
import type { TrainingSessionDetail } from '../../pose/record/training_session_record';
import {
  cloudIdOf,
  lessonOf,
  type TrainingHistoryStore,
  type TrainingSessionCard,
} from '../../report/training_history_store';
import { axesOf } from '../../report/training_settlement';
import type { ClassroomReports } from '../../stores/classroom_reports';
import { type CheckinStats, checkinStatsOf } from './checkin_stats';
import { settlementData } from './settlement_data';

/** From the phone's history, or a record in hand: that of a report which only the classroom keeps. */
export type SettlementArguments = { id: string; cloudId?: number } | { detail: TrainingSessionDetail };

/** The cloud's copy of a session may begin some seconds before it. */
const copyMs = 5000;

/** One finished session as it stands now: what the AI adds later shows by itself. */
export class SettlementController {
  /** Missing stays missing, also if the record is stored later. */
  readonly state = signal<'loading' | 'missing' | 'shown'>('loading');
  readonly checkinStats = signal<CheckinStats | undefined>(undefined);
  /** The record. One that is deleted while it is shown stays as it was. */
  readonly detail = computed(() => {
    const opened = this.#opened.value;
    return opened && (('id' in this.given && this.history.getDetail(this.given.id)) || opened);
  });
  readonly data = computed(() => this.detail.value && settlementData(this.detail.value, this.#prevAxes.value));
  /** That of the classroom, where the report can be shared. */
  readonly cloudId = computed(() => {
    const known = 'id' in this.given ? this.given.cloudId : undefined;
    return known ?? (this.detail.value && reportIdOf(this.detail.value));
  });
  readonly #opened = signal<TrainingSessionDetail | undefined>(undefined);
  readonly #prevAxes = signal<ReadonlyMap<string, number>>(new Map());

  constructor(
    private readonly given: SettlementArguments,
    private readonly history: Pick<TrainingHistoryStore, 'ready' | 'listSessions' | 'load' | 'getDetail'>,
    private readonly reports: Pick<ClassroomReports, 'all' | 'load'>,
    private readonly net: Pick<RedeemNet, 'trainingReportDetail'>,
    private readonly clock: Clock,
  ) {}

  /** Opened out of the classroom's reports, perhaps long after the training */
  get isLookedUp() {
    return 'detail' in this.given;
  }

  async onInit() {
    const detail = 'detail' in this.given ? this.given.detail : await this.history.load(this.given.id);
    this.#opened.value = detail;
    this.state.value = detail ? 'shown' : 'missing';
    if (!detail) return;
    await this.history.ready;
    await Promise.all([this.#compareWithLastTime(detail), this.#countTrainings()]);
  }

  async #compareWithLastTime(detail: TrainingSessionDetail) {
    this.#prevAxes.value = this.#axesOnPhone(detail) ?? (await this.#axesInCloud(detail)) ?? new Map();
  }

  #axesOnPhone({ id, startedAt, videoTitle, rxReport }: TrainingSessionDetail) {
    const { courseCode, lessonId } = lessonOf(rxReport);
    const lastTime = this.history.listSessions().find((card) => {
      const isSameLesson = courseCode
        ? card.courseCode === courseCode && card.lessonId === lessonId
        : card.videoTitle === videoTitle;
      return isSameLesson && card.id !== id && card.startedAt < startedAt && card.axes?.size;
    });
    return lastTime?.axes;
  }

  async #axesInCloud({ startedAt, rxReport }: TrainingSessionDetail) {
    const { courseCode, lessonId } = lessonOf(rxReport);
    const reports = courseCode ? await this.reports.load() : undefined;
    if (!reports?.ok) return undefined;
    const lastTime = reports.data.find((report) => {
      const isSameLesson = report.courseCode === courseCode && (lessonId === undefined || report.lessonId === lessonId);
      return isSameLesson && (when(report) ?? Infinity) < startedAt - copyMs;
    });
    const report = lastTime && (await this.net.trainingReportDetail(lastTime.id));
    return report?.ok ? axesOf(decodeJsonMap(report.data?.rxReportJson)) : undefined;
  }

  /** The classroom knows trainings of other phones, the phone those of other videos: the longer list counts. */
  async #countTrainings() {
    const answer = await this.reports.load();
    const reports = answer.ok ? answer.data : (this.reports.all.peek() ?? []);
    const inCloud = reports.flatMap((report) => {
      const startedAt = when(report);
      return startedAt === undefined ? [] : [{ startedAt, durationSec: report.durationSec }];
    });
    // A report that was deleted on another phone still has its record on this one.
    const isThere = ({ cloudId }: TrainingSessionCard) =>
      !answer.ok || !cloudId || reports.some(({ id }) => id === cloudId);
    const onPhone = this.history.listSessions().filter(isThere);
    const trainings = inCloud.length > onPhone.length ? inCloud : onPhone;
    this.checkinStats.value = checkinStatsOf(trainings, this.clock.now());
  }
}

/** A record made of the classroom's report has the id in its own. */
function reportIdOf({ id, rxReport }: TrainingSessionDetail): number | undefined {
  const fromId = /^rx-(\d+)$/.exec(id)?.[1];
  return fromId ? Number(fromId) : cloudIdOf(rxReport);
}
