import * as z from 'zod/mini';

/** A key that may be missing. The record has it all the same, as null, so that what is stored keeps its shape. */
export const orNull = <T>(schema: z.ZodMiniType<T>) =>
  z.pipe(
    z.nullish(schema),
    z.transform((value) => value ?? null),
  );
