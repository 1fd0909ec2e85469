import * as z from 'zod/mini';
import { integerIfAny, readableObjects, text, textOrNull } from './lenient_fields';
import type { RestClient } from './rest_client';

/** A course that everyone may take. */
const courseInfo = z.pipe(
  z.object({
    /** Its videos are asked for with it. */
    id: z.int(),
    title: z.string(),
    content: textOrNull,
    image_url: text,
    level: integerIfAny,
    explain: textOrNull,
  }),
  z.transform(({ image_url: imageUrl, ...course }) => ({ ...course, imageUrl })),
);
export type CourseInfo = z.infer<typeof courseInfo>;

const courses = readableObjects(courseInfo);

export const findIndex2Data = z.object({
  equipmentTrainingList: courses,
  aerobicFatReductionList: courses,
  fitnessAccessoriesList: courses,
  strongManList: courses,
  goddessList: courses,
});
export type FindIndex2Data = z.infer<typeof findIndex2Data>;

const upGradeData = z.object({
  /** 是 when the app can't be used without it */
  mandatoryUpgrade: text,
  updateContent: text,
  upgradePackage: z.string(),
  version: z.string(),
  /** 是 when the person is to be asked */
  showTip: text,
});
export type UpGradeData = z.infer<typeof upGradeData>;

export class HomeNet {
  constructor(private readonly client: RestClient) {}

  /** Asked for when the home tab opens. Nobody looks at the answer. */
  index = () => this.client.get('appHome/index', z.unknown());
  appFindIndex2 = () => this.client.get('appFind/index2', z.nullable(findIndex2Data));

  /** The newest version of the app; `version` is the running one. */
  upgrade = (version: string) =>
    this.client.get('appSetUp/upgrade', z.nullable(upGradeData), { version, OSType: 'Android' });
}
