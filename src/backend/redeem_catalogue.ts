import * as z from 'zod/mini';
import { field, integer, objectOrNull, objects, text, textOf } from './lenient_fields';

const rxCoachIntro = z.object({
  eyebrow: field((value) => (value == null ? 'AI INTRO' : textOf(value))),
  title: text,
  features: text,
  /** Sent as a list, or as one text with commas of either kind */
  tags: field((value) => {
    const tags = Array.isArray(value) ? value : textOf(value ?? '').split(/[,，]/);
    return tags.flatMap((tag) => (tag == null ? [] : textOf(tag).trim() || []));
  }),
  coverUrl: text,
  videoUrl: text,
});
export type RxCoachIntro = z.infer<typeof rxCoachIntro>;

/** What the classroom and the home tab open with */
export const rxDiscoverData = z.object({
  categories: objects(z.object({ id: integer, name: text })),
  intro: objectOrNull(rxCoachIntro),
});
export type RxDiscoverData = z.infer<typeof rxDiscoverData>;

/** A choice of the course filter. `kind` is body, brand or gear. */
export const rxOptItem = z.object({ kind: text, name: text, optValue: text });
export type RxOptItem = z.infer<typeof rxOptItem>;

const id = field((value) => textOf(value ?? null));

/** A series of courses towards one goal. Its items are what courses name with `bundleItemId`. */
export const courseBundle = z.object({
  id,
  name: text,
  nameEn: text,
  goal: text,
  /** An emoji */
  icon: text,
  coverUrl: text,
  items: objects(z.object({ id, name: text, coach: text })),
});
export type CourseBundle = z.infer<typeof courseBundle>;
