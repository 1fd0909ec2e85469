import * as z from 'zod/mini';
import { integerIfAny, link, listReply, numberOrNull, readableObjects, text, textOrNull } from './lenient_fields';
import type { RestClient } from './rest_client';

export const categoryCourse = z.object({
  /** 动作分类 when the courses in it can be trained */
  type: text,
  title: z.string(),
  imageUrl: text,
  level: integerIfAny,
  /** JSON of a list of `ExplainData` */
  explain: textOrNull,
  /** Ids of the animated courses, just as `queryAnimCourse` takes them */
  anims: textOrNull,
  /** Between rounds */
  breakTime: integerIfAny,
  rounds: integerIfAny,
  /** How often each of the animated courses is played, in their order: "3,2" */
  loops: textOrNull,
});
export type CategoryCourse = z.infer<typeof categoryCourse>;

export const animCourse = z.object({
  id: integerIfAny,
  title: text,
  imageUrl: text,
  videoLink: link,
  level: integerIfAny,
  loopTimes: integerIfAny,
  repeatTimes: integerIfAny,
  muscleImpact: textOrNull,
  /** JSON of a list of `ExplainData` */
  explain: textOrNull,
  breakTime: integerIfAny,
  mode: textOrNull,
  mets: z.catch(numberOrNull, null),
  lengthInMilliseconds: integerIfAny,
});
export type AnimCourse = z.infer<typeof animCourse>;

const explainData = z.object({ title: z.string(), content: z.string() });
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
  videoLink: link,
  /** The preview picture; of music, the sound */
  videoPreview: text,
  materialName: text,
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
    this.client.post('appVideo/queryVideo', listReply(courseData), { ...anyVideo, ...request });

  queryCategoryCourse = (deviceCategory: string | number, type: string) =>
    this.client.get('appVideo/queryCategoryCourse', listReply(categoryCourse), { deviceCategory, type });

  /** `ids` as a `CategoryCourse` has them in `anims` */
  queryAnimCourse = (ids: string, deviceCategory: string | number) =>
    this.client.get('appVideo/queryAnimCourse', listReply(animCourse), { ids, deviceCategory });
}
