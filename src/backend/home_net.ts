import * as z from 'zod/mini';
import { orNull } from './or_null';
import type { RestClient } from './rest_client';

const text = z.string();

const advertData = z.object({ title: text, picture: text, link: text, action: orNull(z.int()) });

export const homeIndexData = z.object({ advertList: z.array(advertData) });

/** A course that everyone may take. */
const courseInfo = z.pipe(
  z.object({
    id: z.int(),
    type: text,
    title: text,
    content: orNull(text),
    image_url: text,
    level: orNull(z.int()),
    explain: orNull(text),
  }),
  z.transform(({ image_url: imageUrl, ...course }) => ({ ...course, imageUrl })),
);
export type CourseInfo = z.infer<typeof courseInfo>;

const courses = z.array(courseInfo);
const adverts = z.array(advertData);

export const findIndex2Data = z.object({
  equipmentTrainingList: courses,
  aerobicFatReductionList: courses,
  fitnessAccessoriesList: courses,
  strongManList: courses,
  goddessList: courses,
  shareList: adverts,
  newShareList: adverts,
  popularShareList: adverts,
  knowledgeList: adverts,
});
export type FindIndex2Data = z.infer<typeof findIndex2Data>;

const upGradeData = z.object({
  id: z.int(),
  isDel: text,
  /** 是 when the app can't be used without it */
  mandatoryUpgrade: text,
  updateContent: text,
  upgradePackage: text,
  uploadDate: text,
  version: text,
  /** 是 when the person is to be asked */
  showTip: text,
});
export type UpGradeData = z.infer<typeof upGradeData>;

export class HomeNet {
  constructor(private readonly client: RestClient) {}

  index = () => this.client.get('appHome/index', z.nullable(homeIndexData));
  appFindIndex2 = () => this.client.get('appFind/index2', z.nullable(findIndex2Data));

  /** The newest version of the app; `version` is the running one. */
  upgrade = (version: string) =>
    this.client.get('appSetUp/upgrade', z.nullable(upGradeData), { version, OSType: 'Android' });
}
