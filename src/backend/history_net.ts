import * as z from 'zod/mini';
import { orNull } from './or_null';
import type { RestClient } from './rest_client';

const text = z.string();
const integer = z.int();

/** One workout on any device */
export const pullUpData = z.object({
  /** kcal */
  burnCalories: z.number(),
  /** The device's category name */
  deviceType: text,
  exerciseNumber: integer,
  /** Seconds */
  exerciseTime: integer,
  id: integer,
  isDel: orNull(text),
  /** 2025-03-01 */
  todayDate: text,
  userId: integer,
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

const appRankItem = z.object({
  userId: integer,
  userName: orNull(text),
  avatar: orNull(text),
  exerciseData: pullUpData,
});
export type AppRankItem = z.infer<typeof appRankItem>;

const appRankData = z.object({ myRank: integer, topDatas: z.array(appRankItem), updateTime: integer });
export type AppRankData = z.infer<typeof appRankData>;

export class HistoryNet {
  constructor(private readonly client: RestClient) {}

  queryPushUps = (request: QueryPushUpsRequest) =>
    this.client.get('appHistory/queryPushUps', z.nullable(z.array(pullUpData)), { ...request });

  /** Answers with the day's record, which nobody looks at: if that ever looks different, the workout still was taken. */
  addPushUps = (request: AddPushUpsRequest) => this.client.post('appHistory/addPushUps', z.unknown(), request);

  rank = (deviceType: string | number, rankType: string | number) =>
    this.client.get('appHistory/rank', z.nullable(appRankData), { deviceType, rankType });
}
