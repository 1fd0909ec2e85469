import * as z from 'zod/mini';
import {
  amount,
  anyObject,
  integer,
  integerIfAny,
  integerOr,
  listReply,
  readableObjects,
  text,
} from './lenient_fields';
import type { RestClient } from './rest_client';

/** What people did on a day with one kind of device */
export const pullUpData = z.object({
  /** kcal */
  burnCalories: amount,
  exerciseNumber: integer,
  /** Seconds */
  exerciseTime: integer,
  /** 2025-03-01 */
  todayDate: z.string(),
});
export type PullUpData = z.infer<typeof pullUpData>;

interface QueryPushUpsRequest {
  deviceType: string;
  /** 2025-03-01, as `endDate` */
  startDate: string;
  endDate: string;
}

export interface AddPushUpsRequest {
  /** Seconds */
  exerciseTime: number;
  exerciseNumber: number;
  /** kcal */
  burnCalories: number;
  deviceType: string;
  /** Milliseconds since 1970 in digits, or empty */
  todayDate: string;
}

/** Nothing makes it unreadable: left out, it would lift all who follow by one place. */
const appRankItem = z.object({
  userId: integerIfAny,
  userName: text,
  avatar: text,
  exerciseData: z.pipe(anyObject, z.object({ exerciseNumber: text })),
});
export type AppRankItem = z.infer<typeof appRankItem>;

const appRankData = z.object({
  /** Counts from 0. Below that, the person has no place. */
  myRank: integerOr(-1),
  topDatas: readableObjects(appRankItem),
  /** Seconds since 1970 */
  updateTime: integer,
});
export type AppRankData = z.infer<typeof appRankData>;

export class HistoryNet {
  constructor(private readonly client: RestClient) {}

  queryPushUps = (request: QueryPushUpsRequest) =>
    this.client.get('appHistory/queryPushUps', listReply(pullUpData), { ...request });

  /** Answers with the day's record, which nobody looks at: if that ever looks different, the workout still was taken. */
  addPushUps = (request: AddPushUpsRequest) => this.client.post('appHistory/addPushUps', z.unknown(), request);

  rank = (deviceType: string | number, rankType: string | number) =>
    this.client.get('appHistory/rank', z.nullable(appRankData), { deviceType, rankType });
}
