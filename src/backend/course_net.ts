import * as z from 'zod/mini';
import { readableObjects } from './lenient_fields';
import { orNull } from './or_null';
import type { RestClient } from './rest_client';

const text = z.string();
const integer = z.int();
const anything = z.optional(z.unknown());

export const categoryCourse = z.object({
  id: integer,
  /** 动作分类 when the courses in it can be trained */
  type: text,
  title: text,
  content: orNull(text),
  imageUrl: text,
  level: orNull(integer),
  /** JSON of a list of `ExplainData` */
  explain: orNull(text),
  /** Ids of the animated courses, just as `queryAnimCourse` takes them */
  anims: orNull(text),
  /** Between rounds */
  breakTime: orNull(integer),
  deviceCategory: orNull(text),
  rounds: orNull(integer),
  /** How often each of the animated courses is played, in their order: "3,2" */
  loops: orNull(text),
});
export type CategoryCourse = z.infer<typeof categoryCourse>;

export const animCourse = z.object({
  id: integer,
  title: text,
  content: orNull(text),
  imageUrl: text,
  videoLink: text,
  level: orNull(integer),
  group: orNull(integer),
  loopTimes: orNull(integer),
  repeatTimes: orNull(integer),
  muscleImpact: orNull(text),
  /** JSON of a list of `ExplainData` */
  explain: orNull(text),
  anims: orNull(text),
  breakTime: orNull(integer),
  deviceCategory: orNull(text),
  mode: orNull(text),
  mets: orNull(z.number()),
  lengthInMilliseconds: orNull(integer),
});
export type AnimCourse = z.infer<typeof animCourse>;

const explainData = z.object({ title: text, content: text });
export type ExplainData = z.infer<typeof explainData>;

/** The sections in a course's `explain`. What editors left damaged is left out. */
export function explainDataOf(explain: string | null): ExplainData[] {
  try {
    return z.parse(readableObjects(explainData), JSON.parse(explain ?? '[]'));
  } catch {
    return [];
  }
}

/** A teaching video or a piece of music */
const courseData = z.object({
  id: anything,
  isDel: anything,
  videoLink: text,
  /** The preview picture; of music, the sound */
  videoPreview: text,
  deviceCategoryName: text,
  materialName: text,
  applicationScenes: anything,
});
export type CourseData = z.infer<typeof courseData>;

interface VideoQueryRequest {
  applicationScenes?: '健身音乐' | '教学视频';
  deviceCategoryName?: string;
  tag?: string;
  courseId?: string;
}

/** The backend expects every key. */
const anyVideo = { applicationScenes: null, deviceCategoryName: null, tag: null, courseId: null };

export class CourseNet {
  constructor(private readonly client: RestClient) {}

  queryVideo = (request: VideoQueryRequest) =>
    this.client.post('appVideo/queryVideo', z.nullable(z.array(courseData)), { ...anyVideo, ...request });

  queryCategoryCourse = (deviceCategory: string | number, type: string) =>
    this.client.get('appVideo/queryCategoryCourse', z.nullable(z.array(categoryCourse)), { deviceCategory, type });

  /** `ids` as a `CategoryCourse` has them in `anims` */
  queryAnimCourse = (ids: string, deviceCategory: string | number) =>
    this.client.get('appVideo/queryAnimCourse', z.nullable(z.array(animCourse)), { ids, deviceCategory });
}
