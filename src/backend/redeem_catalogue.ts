import * as z from 'zod/mini';
import { textIn } from '../platform/json_fields';
import { field, integer, objectOrNull, readableObjects, text } from './lenient_fields';

const rxCoachIntro = z.object({
  eyebrow: field((value) => textIn(value ?? 'AI INTRO')),
  title: text,
  features: text,
  /** Sent as a list, or as one text with commas of either kind */
  tags: field((value) => {
    const tags = Array.isArray(value) ? value : textIn(value).split(/[,，]/);
    return tags.flatMap((tag) => textIn(tag).trim() || []);
  }),
  coverUrl: text,
  videoUrl: text,
});
export type RxCoachIntro = z.infer<typeof rxCoachIntro>;

/** What the classroom and the home tab open with */
export const rxDiscoverData = z.object({
  categories: readableObjects(z.object({ id: integer, name: text })),
  intro: objectOrNull(rxCoachIntro),
});
export type RxDiscoverData = z.infer<typeof rxDiscoverData>;

/** A choice of the course filter. `kind` is body, brand or gear. */
export const rxOptItem = z.object({ kind: text, name: text, optValue: text });
export type RxOptItem = z.infer<typeof rxOptItem>;

const id = field((value) => textIn(value ?? 'null'));

/** A series of courses towards one goal. Its items are what courses name with `bundleItemId`. */
export const courseBundle = z.object({
  id,
  name: text,
  nameEn: text,
  goal: text,
  /** An emoji */
  icon: text,
  coverUrl: text,
  items: readableObjects(z.object({ id, name: text, coach: text })),
});
export type CourseBundle = z.infer<typeof courseBundle>;
