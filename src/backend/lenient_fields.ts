import * as z from 'zod/mini';
import { isJsonMap, mapsIn, textIn } from '../platform/json_fields';
import { logError } from '../platform/log';
import { orNull } from './or_null';

/**
 * Fields for what editors fill in by hand: a gap gets a default. Only a number of another kind makes a record unreadable.
 * What a record is useless without, such as the link of a video, has a strict schema instead.
 */

export const field = <T>(read: (value: unknown) => T) => z.pipe(z.optional(z.unknown()), z.transform(read));

/** Objects stay JSON, so that a report that came unpacked can still be read. */
export const text = field(textIn);
export const textOrNull = field((value) => (value == null ? null : textIn(value)));

/** An address without which the record is of no use */
export const link = z.string().check(z.minLength(1));

export const numberOrNull = orNull(z.number());
/** 0 when it is missing */
export const amount = z.pipe(
  numberOrNull,
  z.transform((value) => value ?? 0),
);
/** A fraction is dropped. */
export const integerOr = <T>(missing: T) =>
  z.pipe(
    z.nullish(z.number()),
    z.transform((value) => (value == null ? missing : Math.trunc(value))),
  );
export const integer = integerOr(0);
export const integerOrNull = integerOr(null);
/** For what may as well be missing: of another kind, it is unknown. */
export const integerIfAny = z.catch(integerOrNull, null);

export const truth = field((value) => value === 1 || value === true);

/** Any object; an empty one in place of anything else. */
export const anyObject = field((value) => (isJsonMap(value) ? value : {}));

export const objectOrNull = <T>(schema: z.ZodMiniType<T>) =>
  z.pipe(
    field<unknown>((value) => (isJsonMap(value) ? value : null)),
    z.nullable(schema),
  );

/** The elements of a list that can be read: a broken one must not take the others away. None when there is no list. */
export const readableObjects = <T>(element: z.ZodMiniType<T>) =>
  field((value) => {
    const sent: unknown[] = Array.isArray(value) ? value : [];
    const results = mapsIn(sent).map((item) => z.safeParse(element, item));
    const read = results.flatMap(({ data }) => data ?? []);
    const left = sent.length - read.length;
    if (left > 0)
      logError(`${left} left out of a list`, JSON.stringify(results.flatMap(({ error }) => error?.issues ?? [])));
    return read;
  });

/** A whole reply that has to be a list, if there is anything */
export const listReply = <T>(element: z.ZodMiniType<T>) =>
  z.nullable(z.pipe(z.custom<unknown>(Array.isArray), readableObjects(element)));
