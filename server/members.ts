import { createHash } from 'node:crypto';
import { addDays, localDateTime } from '../src/platform/local_time.ts';
import { settings } from '../src/platform/settings.ts';
import { bodyWeights, devices, feedback, oddProfile, profile } from './demo/people.ts';
import { joined } from './demo/plans.ts';
import { demoReports, type Report } from './reports.ts';

/** What the backend knows of one account. Lists have the newest first. */
export interface Member {
  /** The phone number, or a WeChat identity that has none yet. Tokens name it, so that they outlive a restart. */
  key: string;
  user: Record<string, string | number | null>;
  password: string | null;
  /** Tokens made up to this moment have ended. */
  sessionsEndedAt: number;
  favourites: Set<string>;
  joined: Map<number, { startedAt: number; doneDays: Set<number> }>;
  reports: Report[];
  weights: { bodyWeight: number; adc: number; weighingDate: number }[];
  /** Has trained with devices for years. */
  isVeteran: boolean;
  workouts: (Workout & { moment: number })[];
  devices: { id: number; deviceCategory: string; [key: string]: unknown }[];
  plainDevices: Set<string>;
  feedback: object[];
}

/** A workout, or several of one day together */
export interface Workout {
  todayDate: string;
  deviceType: string;
  exerciseNumber: number;
  exerciseTime: number;
  burnCalories: number;
}

const firstPassword = 'kestune';

/** Belongs to someone else from the start, so that binding it meets a conflict. */
const takenPhone = '13900139000';

const isPhone = (key: string) => /^\d+$/.test(key);

export class Members {
  readonly #all = new Map<string, Member>();
  /** Reports that others may see, by ticket */
  readonly shared = new Map<string, { report: Report; until: number }>();

  constructor() {
    Object.assign(this.create(takenPhone).user, oddProfile);
  }

  /**
   * Whoever comes for the first time finds two weeks of trainings; numbers that end in 0365, those of a year. Guests and
   * numbers that end in 0000 find none.
   */
  get(key: string) {
    const isNew = key === settings.guestPhone || key.endsWith('0000') || !isPhone(key);
    return this.#all.get(key) ?? this.create(key, isNew ? {} : history(Date.now(), key.endsWith('0365') ? 365 : 14));
  }

  has = (key: string) => this.#all.has(key);
  find = (test: (member: Member) => boolean) => [...this.#all.values()].find(test);

  create(key: string, past: Partial<Member> = {}) {
    const isGuest = key === settings.guestPhone;
    const userId = Number.parseInt(createHash('md5').update(key).digest('hex').slice(0, 7), 16);
    const member: Member = {
      key,
      user: {
        userId,
        phone: isPhone(key) ? key : null,
        userName: isGuest ? '访客' : `运动达人${key.slice(-4)}`,
        ...(past.isVeteran && profile),
      },
      password: isGuest ? settings.guestPassword : isPhone(key) ? firstPassword : null,
      sessionsEndedAt: 0,
      favourites: new Set(),
      joined: new Map(),
      reports: [],
      weights: [],
      isVeteran: false,
      workouts: [],
      devices: [],
      plainDevices: new Set(),
      feedback: [],
      ...past,
    };
    this.#all.set(key, member);
    return member;
  }

  /** Binds the account to another phone number. Whoever had that loses it. */
  move(member: Member, phone: string) {
    this.#all.delete(member.key);
    member.key = phone;
    member.user.phone = phone;
    this.#all.set(phone, member);
  }

  /** The record that every way of signing in answers with */
  signIn(member: Member) {
    return { ...member.user, token: `${member.key}.${Math.max(Date.now(), member.sessionsEndedAt + 1)}` };
  }

  /** Ends all sessions, or those of one number. */
  endSessions(phone: string) {
    for (const member of this.#all.values()) if (member.key.includes(phone)) member.sessionsEndedAt = Date.now();
  }

  /** Nobody when the token has ended */
  ofToken(token: string) {
    const [, key, madeAt] = /^(.+)\.(\d+)$/.exec(token) ?? [];
    const member = key ? this.get(key) : undefined;
    return member && Number(madeAt) > member.sessionsEndedAt ? member : undefined;
  }
}

function history(now: number, days: number): Partial<Member> {
  return {
    isVeteran: true,
    favourites: new Set(['KT003', 'KT019']),
    joined: new Map(
      joined.map(({ planId, daysAgo, doneDays }) => [
        planId,
        { startedAt: addDays(now, -daysAgo), doneDays: new Set(doneDays) },
      ]),
    ),
    reports: demoReports(now, days),
    weights: bodyWeights.map((bodyWeight, weeksAgo) => ({
      bodyWeight,
      adc: 512,
      weighingDate: addDays(now, -7 * weeksAgo),
    })),
    devices: devices.map((device) => ({ ...device })),
    plainDevices: new Set(['曲线塑机(标准款)']),
    feedback: feedback.map(({ daysAgo, ...record }, index) => ({
      ...record,
      id: feedback.length - index,
      feedbackId: feedback.length - index,
      feedbackUserId: 0,
      phone: '',
      feedbackDate: localDateTime(addDays(now, -daysAgo)),
      feedbackStatus: '已处理',
    })),
  };
}
