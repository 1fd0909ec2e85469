import { randomUUID } from 'node:crypto';
import { addDays, localDateTime } from '../src/platform/local_time.ts';
import { courses } from './catalogue.ts';
import { people } from './demo/people.ts';
import { plans } from './demo/plans.ts';
import { categories, coachIntro, filterOptions, series } from './demo/series.ts';
import { Refusal, type Endpoints } from './endpoints.ts';
import type { Member } from './members.ts';
import type { Report } from './reports.ts';

const markedFor =
  ({ favourites }: Member) =>
  (course: (typeof courses)[number]) => ({
    ...course,
    favorited: favourites.has(course.courseCode) ? 1 : 0,
  });

const minutesOf: Record<string, (minutes: number) => boolean> = {
  le10: (minutes) => minutes <= 10,
  m15_20: (minutes) => minutes >= 15 && minutes <= 20,
  ge30: (minutes) => minutes >= 30,
};

/** A filter that isn't given lets everything pass; of several values, one must fit. */
const fits = (values: string | undefined, test: (value: string) => boolean) => !values || values.split(',').some(test);

function planOf(member: Member, { week, cover, ...plan }: (typeof plans)[number]) {
  const joined = member.joined.get(plan.id);
  const todayDayNo = joined ? Math.round((noon(Date.now()) - noon(joined.startedAt)) / 86_400_000) + 1 : null;
  const dayList = Array.from({ length: plan.days }, (_, index) => {
    const course = courses.find(({ courseCode }) => courseCode === week[index % week.length]);
    return (
      course && {
        dayNo: index + 1,
        courseCode: course.courseCode,
        courseTitle: course.title,
        lessonTitle: course.lessons[0]!.title,
        durationMin: course.lessons[0]!.durationMin,
        done: joined?.doneDays.has(index + 1) ? 1 : 0,
      }
    );
  }).filter((day) => day !== undefined);
  return {
    ...plan,
    coverUrl: `/media/covers/${cover}.webp`,
    todayDayNo,
    doneDays: joined?.doneDays.size ?? 0,
    active: todayDayNo !== null && todayDayNo <= plan.days ? 1 : 0,
    dayList,
  };
}

const noon = (moment: number) => new Date(moment).setHours(12, 0, 0, 0);

/** Whoever trains the course of today has done the day. */
function checkInWith(member: Member, courseCode: string) {
  for (const plan of plans.map((one) => planOf(member, one))) {
    const today = plan.dayList.find(({ dayNo }) => dayNo === plan.todayDayNo);
    if (today && today.courseCode === courseCode) member.joined.get(plan.id)!.doneDays.add(today.dayNo);
  }
}

/** Reports keep their big parts as JSON texts. The list leaves those out. */
function listed(report: Report) {
  const { kcal, axes = [] } = report.rxReport ?? {};
  return { ...report, rxReport: undefined, segments: undefined, kcal, axesJson: JSON.stringify(axes) };
}

function reportOf(member: Member, id: unknown) {
  return member.reports.find((report) => report.id === Number(id));
}

function leaderboard(member: Member, days: number, metric: string) {
  const since = addDays(Date.now(), -days);
  const own = member.reports.filter(
    ({ startedAt, courseCode }) => courseCode !== 'posture-baseline' && String(startedAt) > localDateTime(since),
  );
  const sum = (read: (report: Report) => unknown) =>
    own.reduce((total, report) => total + Number(read(report) ?? 0), 0);
  const me = {
    userId: member.user.userId,
    userName: member.user.userName,
    avatar: member.user.avatar,
    totalKcal: sum(({ rxReport }) => rxReport?.kcal),
    sessionCount: own.length,
    avgScore: Math.round(sum(({ scorePercent }) => scorePercent) / (own.length || 1)),
    totalDurationSec: sum(({ durationSec }) => durationSec),
  };
  const others = people.map(({ userId, userName, avatar, kcal, minutes, score }) => ({
    userId,
    userName,
    avatar,
    totalKcal: kcal * days,
    sessionCount: Math.ceil((minutes * days) / 20),
    avgScore: score,
    totalDurationSec: minutes * 60 * days,
  }));
  const value = { kcal: 'totalKcal', sessions: 'sessionCount', avgScore: 'avgScore', duration: 'totalDurationSec' };
  const key = value[metric as keyof typeof value] as 'totalKcal';
  return [...others, ...(own.length > 0 ? [me] : [])].toSorted((a, b) => b[key] - a[key]);
}

export const redeemEndpoints: Endpoints = {
  'GET appRedeem/discover': () => ({ banners: [], categories, intro: coachIntro }),
  'GET appRedeem/bundles': () => series,
  'GET appRedeem/opts': () => filterOptions,

  'GET appRedeem/courses': ({ member, query }) =>
    courses
      .filter(
        (course) =>
          fits(query.categoryId, (id) => id === String(course.categoryId)) &&
          fits(query.durationBucket, (bucket) => minutesOf[bucket]?.(course.durationMin) ?? true) &&
          fits(query.level, (level) => level === String(course.level)) &&
          fits(query.bodyPart, (part) => course.bodyPart.split(',').includes(part)) &&
          fits(query.brand, (brand) => brand === course.brand) &&
          fits(query.equipment, (name) => course.equipment.split(',').includes(name)),
      )
      .map(markedFor(member)),
  'GET appRedeem/detail': ({ member, query }) =>
    courses.filter(({ courseCode }) => courseCode === query.courseCode).map(markedFor(member))[0],
  'GET appRedeem/favorite': ({ member }) => courses.map(markedFor(member)).filter(({ favorited }) => favorited),
  'POST appRedeem/favorite': ({ member: { favourites }, body: { courseCode } }) => {
    const favorited = !favourites.delete(courseCode);
    if (favorited) favourites.add(courseCode);
    return { favorited: favorited ? 1 : 0 };
  },
  /** What someone has trained or marked */
  'GET appRedeem/mine': ({ member }) =>
    courses
      .map(markedFor(member))
      .filter(
        (course) => course.favorited || member.reports.some(({ courseCode }) => courseCode === course.courseCode),
      ),

  'GET appRedeem/plans': ({ member }) => plans.map((plan) => ({ ...planOf(member, plan), dayList: undefined })),
  'GET appRedeem/plan/detail': ({ member, query }) =>
    plans.filter(({ id }) => id === Number(query.planId)).map((plan) => planOf(member, plan))[0],
  'POST appRedeem/plan/join': ({ member, body }) =>
    void member.joined.set(body.planId, { startedAt: Date.now(), doneDays: new Set() }),
  'POST appRedeem/plan/checkin': ({ member, body }) => {
    const joined = member.joined.get(body.planId);
    if (!joined) throw new Refusal('请先加入计划');
    joined.doneDays.add(body.dayNo);
  },

  'GET appRedeem/trainingReport/list': ({ member, query }) =>
    member.reports
      .filter(({ courseCode }) => !query.courseCode || courseCode === query.courseCode)
      .slice((Number(query.pageNo) - 1) * Number(query.pageSize), Number(query.pageNo) * Number(query.pageSize))
      .map(listed),
  'GET appRedeem/trainingReport/detail': ({ member, query }) => {
    const report = reportOf(member, query.id);
    return (
      report && {
        ...listed(report),
        rxReportJson: JSON.stringify(report.rxReport),
        segmentsJson: JSON.stringify(report.segments),
      }
    );
  },
  /** A report that comes again, with the AI's summary for one, takes the place of the first. */
  'POST appRedeem/trainingReport/upload': ({ member, body }) => {
    const known = member.reports.find(({ reportUuid }) => reportUuid === body.reportUuid);
    const id = known?.id ?? Math.max(0, ...member.reports.map((report) => report.id)) + 1;
    const report = { created: localDateTime(Date.now()), ...known, ...body, id };
    member.reports = [report, ...member.reports.filter((one) => one !== known)];
    checkInWith(member, body.courseCode);
    return { id, updated: known !== undefined };
  },
  'POST appRedeem/trainingReport/delete': ({ member, body }) => {
    member.reports = member.reports.filter(({ id }) => id !== body.id);
  },
  'POST appRedeem/trainingReport/claimTicket': ({ member, members, body }) => {
    const report = reportOf(member, body.reportId);
    if (!report) throw new Refusal('报告不存在');
    const ticket = randomUUID();
    members.shared.set(ticket, { report, until: Date.now() + 15 * 60_000 });
    return { ticket, path: `h5/report?ticket=${ticket}` };
  },
  'GET appRedeem/trainingReport/leaderboard': ({ member, query }) =>
    leaderboard(member, Number(query.days), query.metric!).slice(0, Number(query.limit)),
};
