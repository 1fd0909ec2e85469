import * as z from 'zod/mini';
import { isJsonMap, mapsIn, textIn } from '../platform/json_fields';
import { orNull } from './or_null';

/**
 * Fields for what editors fill in by hand: a gap gets a default. Only a number of another kind makes a record unreadable.
 */

export const field = <T>(read: (value: unknown) => T) => z.pipe(z.optional(z.unknown()), z.transform(read));

/** Objects stay JSON, so that a report that came unpacked can still be read. */
export const text = field(textIn);
export const textOrNull = field((value) => (value == null ? null : textIn(value)));

export const numberOrNull = orNull(z.number());
/** A fraction is dropped. */
export const integerOr = <T>(missing: T) =>
  z.pipe(
    z.nullish(z.number()),
    z.transform((value) => (value == null ? missing : Math.trunc(value))),
  );
export const integer = integerOr(0);
export const integerOrNull = integerOr(null);

export const truth = field((value) => value === 1 || value === true);

/** Any object; an empty one in place of anything else. */
export const anyObject = field((value) => (isJsonMap(value) ? value : {}));

export const objectOrNull = <T>(schema: z.ZodMiniType<T>) =>
  z.pipe(
    field<unknown>((value) => (isJsonMap(value) ? value : null)),
    z.nullable(schema),
  );

/** The objects among the elements of a list; none when there is no list. */
export const objects = <T>(element: z.ZodMiniType<T>) => z.pipe(field<unknown[]>(mapsIn), z.array(element));

/** The same for a whole reply: one broken course must not take the others from the list. */
export const readableObjects = <T>(element: z.ZodMiniType<T>) =>
  field((value) => mapsIn(value).flatMap((item) => z.safeParse(element, item).data ?? []));
