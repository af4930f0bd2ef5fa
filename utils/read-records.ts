import type { z } from 'zod';

/** The records of a list that can be read. An odd one is passed over, so that it doesn't take the others with it. */
export function readRecords<Schema extends z.ZodType>(
  schema: Schema,
  items: readonly unknown[],
): z.output<Schema>[] {
  return items.flatMap((item) => {
    const record = schema.safeParse(item);
    return record.success ? [record.data] : [];
  });
}
